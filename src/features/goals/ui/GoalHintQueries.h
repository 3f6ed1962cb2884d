#pragma once
#include <functional>
#include <span>
#include <vector>

#include "world/economy/Buildings.h"
#include "world/economy/Refusal.h"
#include "world/map/MapRules.h"

namespace mapwright {

class ConnectionsService;
class DragCamera;
class Hud;

enum class ZoomedTo { Now, Farthest };

// Where on the map a hint can lead. Of equals, the building that comes first in the level's list wins.
class GoalHintQueries {
public:
    using Condition = std::function<bool(const Building&)>;

    GoalHintQueries(const Map& map, const MapRules& rules, Buildings& buildings, const ConnectionsService& connections,
                    const DragCamera& camera, const Hud& hud)
        : map_(map), rules_(rules), buildings_(buildings), connections_(connections), camera_(camera), hud_(hud) {}

    // Those that are on the map now, in the order of its list.
    std::vector<Building*> Where(const Condition& condition) const;
    // The same with those on open hexes first, then those on closed ones, then those in locked sectors.
    std::vector<Building*> QueryTileWithBuilding(const Condition& condition) const;
    const HexTile& TileOf(const Building& building) const { return map_.At(building.hex); }
    // Not a rival's, nor one that a rival could take yet.
    bool IsPlayers(const Building& building) const { return rules_.IsPlayers(TileOf(building)); }
    bool IsCamp(const HexTile& tile) const;  // of a quest or of nomads, who move on

    // The player's open buildings of a type from which a new line could lead to this one; it may be among them itself.
    std::vector<Building*> GetAllConnectablePairs(const Building& toBuilding, BuildingTypeId fromGuid) const;

    Building* GetClosestBuildingToCamera(std::span<Building* const> buildings) const;  // nullptr of none
    // From the middle of the screen, in parts of its width and height. What lies behind the camera is farthest.
    float GetDistanceToCamera(Vec3 position) const;
    float GetDistanceToCamera(const Building& building) const;
    // Both are clear of the HUD when the camera looks at the middle between them, and no more than the screen's width
    // apart, unless the player can't zoom out any more.
    bool FitsOnScreen(const Building& one, const Building& other, ZoomedTo zoom = ZoomedTo::Now) const;

    // The reason for a hint whose place lies beyond the player's land.
    Refusal WhatOpensMore() const;

private:
    const Map& map_;
    const MapRules& rules_;
    Buildings& buildings_;
    const ConnectionsService& connections_;
    const DragCamera& camera_;
    const Hud& hud_;
};

inline auto IsOfType(BuildingTypeId type) {
    return [type](const Building& building) { return building.data->guid == type; };
}
inline auto IsA(BuildingTypes kind) {
    return [kind](const Building& building) { return building.Type() == kind; };
}

// The first with the least key; nullptr of none.
template <class Key>
Building* Least(std::span<Building* const> buildings, Key key) {
    const auto found = std::ranges::min_element(buildings, {}, [&](auto* building) { return key(*building); });
    return found == buildings.end() ? nullptr : *found;
}

}  // namespace mapwright
