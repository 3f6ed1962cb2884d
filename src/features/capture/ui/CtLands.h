#pragma once
#include "features/capture/ui/CtOwnerFaces.h"
#include "shell/view/IMapLayer.h"
#include "world/map/Map.h"

namespace mapwright {

class Buildings;

// Shows who owns which land even without the colours: a rival's land bears the rival's sign, and a bright line runs
// around the player's. A hex that has just been captured glows in the colour of its new owner.
class CtLands : public IMapLayer {
public:
    CtLands(Map& map, const Buildings& buildings, CtOwnerFaces& faces, Pictures& pictures);

    void AddTo(const MapFrame& frame) override;

private:
    static constexpr double glowSeconds = 0.9;

    void AddGlow(const MapFrame& frame, Hex hex, double seconds);

    const Map& map_;
    CtOwnerFaces& faces_;
    std::vector<Picture> emblems_;
    Picture ring_;
    std::vector<std::pair<Hex, double>> glowing_;  // with the time from which it glows
    bool isSeen_ = false;
    Connection opened_;
};

}  // namespace mapwright
