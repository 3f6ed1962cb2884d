#include "features/tutorials/BuildingFinds.h"

#include "services/query/Query.h"

namespace mapwright {

BuildingFinds::BuildingFinds(Map& map, const Buildings& buildings, bool (*isOfKind)(const Building&))
    : buildings_(buildings), isOfKind_(isOfKind) {
    opened_ = map.Opened.Connect([this](Hex hex) {
        const auto* building = buildings_.TryGetBuilding(hex);
        if (!building || !isOfKind_(*building)) return;
        latest_ = building;
        Found.Raise();
    });
}

const Building* BuildingFinds::Latest() const {
    if (latest_) return latest_;
    return From(buildings_.All()).FirstOrDefault([this](auto& building) {
        return building.open && isOfKind_(building);
    });
}

StationFinds::StationFinds(Map& map, const Buildings& buildings)
    : BuildingFinds(map, buildings, [](auto& building) { return building.Type() == BuildingTypes::RailroadStation; }) {}

TwoResourceBuildingFinds::TwoResourceBuildingFinds(Map& map, const Buildings& buildings)
    : BuildingFinds(map, buildings,
                    [](auto& building) { return building.generator && building.generator->in.size() == 2; }) {}

}  // namespace mapwright
