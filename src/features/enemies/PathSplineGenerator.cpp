#include "features/enemies/PathSplineGenerator.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "world/economy/Buildings.h"
#include "world/map/HexLayout.h"
#include "world/map/Pathfinding.h"

namespace mapwright {
namespace {

using Path = PathSplineGenerator::Path;

// Fills an area around the origin with points that are at least `distance` apart, by Poisson-disc sampling. There are
// so few points that each candidate is compared with all of them. If none fits, the result is the origin.
std::vector<Vec2> SpreadPoints(Vec2 size, float distance) {
    constexpr int candidates = 30;
    const Rect area{-size.x / 2, -size.y / 2, size.x, size.y};
    std::vector<Vec2> points, active{Vec2()};
    auto tryNear = [&](Vec2 origin) {
        for (int i = 0; i < candidates; ++i) {
            const Vec2 point = origin + Towards(Random::Range(0.f, 360.f)) * Random::Range(distance, 2 * distance);
            auto isClose = [&](Vec2 other) { return (other - point).Length() < distance; };
            if (!area.Contains(point) || std::ranges::any_of(points, isClose)) continue;
            active.push_back(points.emplace_back(point));
            return true;
        }
        return false;
    };
    while (distance > 0 && !active.empty())
        if (const int pick = Random::Range(0, static_cast<int>(active.size())); !tryNear(*(active.begin() + pick)))
            active.erase(active.begin() + pick);
    return points.empty() ? std::vector{Vec2()} : points;
}

// Returns the shortest path to or from an open building, or the first of them if several are equally short.
Path ShortestPath(const Buildings& buildings, auto findPathFor) {
    Path best;
    for (auto& building : buildings.All()) {
        auto path = building.open ? findPathFor(building) : std::nullopt;
        if (path && (best.empty() || path->hexes.size() < best.size())) best = std::move(path->hexes);
    }
    return best;
}

std::vector<Vec3> CentersOf(std::span<const Hex> path) {
    std::vector<Vec3> centers;
    for (Hex hex : path) centers.push_back(hexLayout.HexToPixel3(hex));
    return centers;
}

}  // namespace

PathSplineGenerator::PathSplineGenerator(const Map& map, const Buildings& buildings, const MapEnemySettings& settings)
    : map_(map), buildings_(buildings), settings_(settings) {}

Path PathSplineGenerator::FindPathToNearestBuilding(Hex origin) const {
    return ShortestPath(buildings_, [&](const Building& building) {
        return building.generator ? FindPath(map_, origin, building.hex) : std::nullopt;
    });
}

Path PathSplineGenerator::FindPathFromClosestCity(Hex target) const {
    return ShortestPath(buildings_, [&](const Building& building) {
        return building.Type() == BuildingTypes::City ? FindPath(map_, building.hex, target) : std::nullopt;
    });
}

Path PathSplineGenerator::FindPathThrough(Hex origin, Hex target, std::span<const Hex> passable) const {
    auto links = [&](Hex hex) {
        auto ways = WaysFrom(map_, hex, target);
        std::ranges::copy_if(passable, std::back_inserter(ways), [&](Hex other) { return other.Distance(hex) == 1; });
        return ways;
    };
    return TryFindPath(origin, target, links, [&](Hex hex) { return hex.Distance(target); }).value_or(HexPath()).hexes;
}

Spline PathSplineGenerator::GenerateSplineForGangMember(std::span<const Hex> path) {
    auto knots = CentersOf(path.first(std::max<std::size_t>(path.size(), 2) - 1));
    if (displacementRepository_.empty())
        displacementRepository_ = SpreadPoints(settings_.samplingGridSize, settings_.samplingSize);
    displacementRepositoryIndex_ = (displacementRepositoryIndex_ + 1) % displacementRepository_.size();
    const Vec2 offset = displacementRepository_[displacementRepositoryIndex_];
    knots.back() += {offset.x, 0, offset.y};
    return Spline(std::move(knots));
}

Spline PathSplineGenerator::GenerateSplineFromPath(std::span<const Hex> path) { return Spline(CentersOf(path)); }

}  // namespace mapwright
