#pragma once
#include <span>

#include "services/core/catalogues/SectorsSettings.h"
#include "world/map/Map.h"

namespace mapwright {

// What a player sees when a level begins. A place is in sight if no icon, bar or edge of the screen covers it.
class FirstView {
public:
    FirstView(Map& land, const SectorsSettings& sectors, std::vector<Hex> places)
        : land_(land), sectors_(sectors), places_(std::move(places)) {}

    // The free space, in points, around the most cramped of the places when the camera looks at this hex, on the worst
    // of all screen shapes. Below 0 something is covered.
    float RoomAt(Hex look) const;
    // The given hex or a neighbour, whichever leaves the most space.
    Hex Improve(Hex look) const;

private:
    Map& land_;
    const SectorsSettings& sectors_;
    std::vector<Hex> places_;
};

}  // namespace mapwright
