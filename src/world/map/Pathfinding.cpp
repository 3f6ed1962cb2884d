#include "world/map/Pathfinding.h"

#include "world/map/Map.h"

namespace mapwright {

std::vector<Hex> WaysFrom(const Map& map, Hex hex, std::optional<Hex> target) {
    std::vector<Hex> ways;
    auto* tile = map.Find(hex);
    for (int direction = 0; tile && tile->open && direction < 6; ++direction) {
        auto* next = map.Neighbour(*tile, direction);
        if (next && next->open && (next->occupant != Occupant::Building || next->hex == target))
            ways.push_back(next->hex);
    }
    return ways;
}

std::optional<HexPath> FindPath(const Map& map, Hex origin, Hex target) {
    return TryFindPath(
        origin, target, [&](Hex hex) { return WaysFrom(map, hex, target); },
        [&](Hex hex) { return hex.Distance(target); });
}

}  // namespace mapwright
