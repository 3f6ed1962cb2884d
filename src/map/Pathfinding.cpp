#include "map/Pathfinding.h"

#include "map/Map.h"

namespace mapwright {

std::optional<HexPath> FindPath(const Map& map, Hex origin, Hex target) {
    auto links = [&](Hex hex) {
        std::vector<Hex> ways;
        auto* tile = map.Find(hex);
        for (int direction = 0; tile && tile->open && direction < 6; ++direction) {
            auto* next = map.Neighbour(*tile, direction);
            if (next && next->open && (next->occupant != Occupant::Building || next->hex == target))
                ways.push_back(next->hex);
        }
        return ways;
    };
    return TryFindPath(origin, target, links, [&](Hex hex) { return hex.Distance(target); });
}

}  // namespace mapwright
