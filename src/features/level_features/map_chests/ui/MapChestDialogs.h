#pragma once
#include "features/level_features/map_chests/MapChestFeature.h"

namespace mapwright {

class Navigator;

// Shows the offers of chests. The feature that sells cards implements this.
class IMapChestOffers {
public:
    virtual ~IMapChestOffers() = default;
    // Shows a new offer of cards that suit the level's goods, or else one that is already running. Ends when its window
    // has closed.
    virtual Flow<> ShowOffer() = 0;
};

// Opens the window or the offer of a chest that the player taps. Further taps are ignored until that has closed.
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
