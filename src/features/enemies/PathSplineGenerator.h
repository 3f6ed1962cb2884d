#pragma once
#include <span>
#include <vector>

#include "engine/math/Spline.h"
#include "features/enemies/MapEnemySettings.h"
#include "world/map/Hex.h"

namespace mapwright {

class Buildings;
class Map;

// Finds the paths on which enemies and defenders walk. A path includes both ends, and is empty if there is no route.
class PathSplineGenerator {
public:
    using Path = std::vector<Hex>;

    PathSplineGenerator(const Map& map, const Buildings& buildings, const MapEnemySettings& settings);

    Path FindPathToNearestBuilding(Hex origin) const;  // an open mine or factory
    Path FindPathFromClosestCity(Hex target) const;
    // Nothing that stands on the `passable` hexes blocks the path.
    Path FindPathThrough(Hex origin, Hex target, std::span<const Hex> passable) const;

    // The spline stops one hex before the path's end, at a different point of that hex with each call.
    Spline GenerateSplineForGangMember(std::span<const Hex> path);
    static Spline GenerateSplineFromPath(std::span<const Hex> path);

private:
    const Map& map_;
    const Buildings& buildings_;
    const MapEnemySettings& settings_;
    std::vector<Vec2> displacementRepository_;  // around the middle of a hex; chosen for the first gang
    std::size_t displacementRepositoryIndex_ = 0;
};

}  // namespace mapwright
