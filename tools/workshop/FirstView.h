#pragma once
#include <span>

#include "services/core/catalogues/SectorsSettings.h"
#include "world/map/Map.h"

namespace mapwright {

// What a player sees of a level as it begins: places are in sight where no icon, bar or edge covers them.
class FirstView {
public:
    FirstView(Map& land, const SectorsSettings& sectors, std::vector<Hex> places)
        : land_(land), sectors_(sectors), places_(std::move(places)) {}

    // The room that is left beside the worst of the places, in points, when the camera looks at the hex. It is the
    // least of all shapes of screen, and below 0 something is covered.
    float RoomAt(Hex look) const;
    // The given hex or a neighbour, whichever leaves the most.
    Hex Improve(Hex look) const;

private:
    Map& land_;
    const SectorsSettings& sectors_;
    std::vector<Hex> places_;
};

}  // namespace mapwright
