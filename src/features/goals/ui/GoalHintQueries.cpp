#include "features/goals/ui/GoalHintQueries.h"

#include "features/goals/GoalHintTexts.h"
#include "shell/ui/Hud.h"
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

bool GoalHintQueries::IsCamp(const HexTile& tile) const {
    auto* building = buildings_.TryGetBuilding(tile.hex);
    return building && (building->Type() == BuildingTypes::Quest || building->Type() == BuildingTypes::Village);
}

std::vector<Building*> GoalHintQueries::GetAllConnectablePairs(const Building& toBuilding,
                                                               BuildingTypeId fromGuid) const {
    return Where([&](const Building& from) {
        return from.data->guid == fromGuid && from.open && CountsAsPlayers(from) &&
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

bool GoalHintQueries::FitsOnScreen(const Building& one, const Building& other, ZoomedTo zoom) const {
    Camera camera = camera_.MainCamera();
    const float farthest = camera_.CameraSizeSettings().max;
    if (zoom == ZoomedTo::Farthest) camera.size = farthest;
    const Vec3 way = hexLayout.HexToPixel3(other.hex) - hexLayout.HexToPixel3(one.hex);
    if (camera.size < farthest && way.Length() > camera.screen.x / camera.PointsPerUnit()) return false;
    const Vec2 half = camera.Flattened(way) * camera.PointsPerUnit() / 2;
    const auto isClear = [&](Vec2 point) {
        const auto covers = [=](const Rect& column) { return column.Contains(point); };
        return hud_.BetweenBars().Contains(point) && std::ranges::none_of(hud_.Columns(), covers);
    };
    return isClear(camera.screen / 2 - half) && isClear(camera.screen / 2 + half);
}

Refusal GoalHintQueries::WhatOpensMore() const {
    namespace GoalHints = Constants::Localization::GoalHints;
    const auto tiles = map_.Tiles();
    if (std::ranges::any_of(tiles, [&](auto& tile) { return rules_.IsForSale(tile); })) return GoalHints::OPEN_LAND;
    return std::ranges::any_of(tiles, &HexTile::locked) ? GoalHints::UNLOCK_REGION : GoalHints::NOTHING_TO_DO;
}

}  // namespace mapwright
