#include "features/goals/ui/GoalHintQueries.h"

#include "world/connections/ConnectionBlocker.h"
#include "world/connections/ConnectionsService.h"
#include "world/connections/DragCamera.h"

namespace mapwright {

std::vector<Building*> GoalHintQueries::Where(const Condition& condition) const {
    return From(buildings_.All())
        .Where([&](const Building& building) { return building.spawned && map_.Find(building.hex); })
        .Where([&](const Building& building) { return condition(building); })
        .Select([](Building& building) { return &building; })
        .ToVector();
}

std::vector<Building*> GoalHintQueries::QueryTileWithBuilding(const Condition& condition) const {
    auto found = Where(condition);
    std::ranges::stable_sort(found, {}, [this](const Building* building) {
        auto& tile = TileOf(*building);
        return std::pair(!tile.open, !tile.open && tile.locked);
    });
    return found;
}

std::vector<Building*> GoalHintQueries::GetAllConnectablePairs(const Building& toBuilding,
                                                               BuildingTypeId fromGuid) const {
    return Where([&](const Building& from) {
        return from.data->guid == fromGuid && from.open && IsPlayers(from) &&
               !connections_.HasConnection(from, toBuilding) &&
               !IsConnectionIntersected(map_, buildings_, from, toBuilding);
    });
}

Building* GoalHintQueries::GetClosestBuildingToCamera(std::span<Building* const> buildings) const {
    return Least(buildings, [this](const Building& building) { return GetDistanceToCamera(building); });
}

float GoalHintQueries::GetDistanceToCamera(Vec3 position) const {
    auto& camera = camera_.MainCamera();
    const auto [point, depth] = camera.WorldToScreen(position);
    if (depth < 0) return std::numeric_limits<float>::max();
    return std::hypot(0.5f - point.x / camera.screen.x, 0.5f - point.y / camera.screen.y);
}

float GoalHintQueries::GetDistanceToCamera(const Building& building) const {
    return GetDistanceToCamera(hexLayout.HexToPixel3(building.hex));
}

bool GoalHintQueries::FitsOnScreen(const Building& one, const Building& other) const {
    auto& camera = camera_.MainCamera();
    const Vec2 way = hexLayout.HexToPixel(one.hex) - hexLayout.HexToPixel(other.hex);
    return way.Length() <= camera.screen.x / camera.PointsPerUnit();
}

}  // namespace mapwright
