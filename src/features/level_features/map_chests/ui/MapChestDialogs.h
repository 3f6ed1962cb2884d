#pragma once
#include "features/level_features/map_chests/MapChestFeature.h"

namespace mapwright {

class Navigator;

// The room that sells cards is bound as this.
class IMapChestOffers {
public:
    virtual ~IMapChestOffers() = default;
    // An offer of cards that suit the level's goods, or else one that runs anyway. Ends when its window has closed.
    virtual Flow<> ShowOffer() = 0;
};

// Answers a tap on a chest with its window or its offer; further taps are dropped until that is over.
class MapChestDialogs {
public:
    MapChestDialogs(MapChestFeature& chests, Navigator& navigator, IMapChestOffers* offers, Scope& scene);

private:
    Flow<> Open(MapChestData chest);

    MapChestFeature& chests_;
    Navigator& navigator_;
    IMapChestOffers* offers_;
    RunningFlow running_;
};

}  // namespace mapwright
