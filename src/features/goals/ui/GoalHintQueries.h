#pragma once
#include <functional>
#include <span>
#include <vector>

#include "world/economy/Buildings.h"
#include "world/map/MapRules.h"

namespace mapwright {

class ConnectionsService;
class DragCamera;

// Where on the map a hint can lead. Of equals, the building that comes first in the level's list wins.
class GoalHintQueries {
public:
    using Condition = std::function<bool(const Building&)>;

    GoalHintQueries(const Map& map, const MapRules& rules, Buildings& buildings, const ConnectionsService& connections,
                    const DragCamera& camera)
        : map_(map), rules_(rules), buildings_(buildings), connections_(connections), camera_(camera) {}

    // Those that are on the map now, in the order of its list.
    std::vector<Building*> Where(const Condition& condition) const;
    // The same with those on open hexes first, then those on closed ones, then those in locked sectors.
    std::vector<Building*> QueryTileWithBuilding(const Condition& condition) const;
    const HexTile& TileOf(const Building& building) const { return map_.At(building.hex); }
    // Not a rival's, nor one that a rival could take yet.
    bool IsPlayers(const Building& building) const { return rules_.IsPlayers(TileOf(building)); }

    // The player's open buildings of a type from which a new line could lead to this one; it may be among them itself.
    std::vector<Building*> GetAllConnectablePairs(const Building& toBuilding, BuildingTypeId fromGuid) const;

    Building* GetClosestBuildingToCamera(std::span<Building* const> buildings) const;  // nullptr of none
    // From the middle of the screen, in parts of its width and height. What lies behind the camera is farthest.
    float GetDistanceToCamera(Vec3 position) const;
    float GetDistanceToCamera(const Building& building) const;
    bool FitsOnScreen(const Building& one, const Building& other) const;  // no more than its width apart

private:
    const Map& map_;
    const MapRules& rules_;
    Buildings& buildings_;
    const ConnectionsService& connections_;
    const DragCamera& camera_;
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
