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

// Finds places on the map to which hints can lead. Among equals, the first building in the level's list wins.
class GoalHintQueries {
public:
    using Condition = std::function<bool(const Building&)>;

    GoalHintQueries(const Map& map, const MapRules& rules, Buildings& buildings, const ConnectionsService& connections,
                    const DragCamera& camera, const Hud& hud)
        : map_(map), rules_(rules), buildings_(buildings), connections_(connections), camera_(camera), hud_(hud) {}

    // Returns the buildings on the map that meet the condition, in the order of the level's list.
    std::vector<Building*> Where(const Condition& condition) const;
    // The same, sorted: first buildings on open hexes, then those on closed hexes, then those in locked sectors.
    std::vector<Building*> QueryTileWithBuilding(const Condition& condition) const;
    const HexTile& TileOf(const Building& building) const { return map_.At(building.hex); }
    // True for every building on the main map, but on the event's map only for those on the player's land.
    bool CountsAsPlayers(const Building& building) const { return rules_.CountsAsPlayers(TileOf(building)); }
    bool IsCamp(const HexTile& tile) const;  // of a quest or of nomads, who move on

    // The player's open buildings of a type from which a new line could lead to `toBuilding`, which may be one of them.
    std::vector<Building*> GetAllConnectablePairs(const Building& toBuilding, BuildingTypeId fromGuid) const;

    Building* GetClosestBuildingToCamera(std::span<Building* const> buildings) const;  // nullptr if there are none
    // The distance from the middle of the screen, in fractions of its width and height. Anything behind the camera
    // counts as farthest.
    float GetDistanceToCamera(Vec3 position) const;
    float GetDistanceToCamera(const Building& building) const;
    // Returns whether both buildings are clear of the HUD when the camera looks at the point halfway between them. They
    // must also be no more than the screen's width apart, unless the player can't zoom out any further.
    bool FitsOnScreen(const Building& one, const Building& other, ZoomedTo zoom = ZoomedTo::Now) const;

    // Returns what the player has to open first, for a hint that can't lead to a place beyond their land.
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

// The building with the smallest key, the first of equals; nullptr if there are none.
template <class Key>
Building* Least(std::span<Building* const> buildings, Key key) {
    const auto found = std::ranges::min_element(buildings, {}, [&](auto* building) { return key(*building); });
    return found == buildings.end() ? nullptr : *found;
}

}  // namespace mapwright
