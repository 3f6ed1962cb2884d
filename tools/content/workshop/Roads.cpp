#include "content/workshop/Roads.h"

#include <algorithm>

#include "world/connections/ConnectionBlocker.h"

namespace mapwright {

Roads::Roads(const std::string& level, Trains trains)
    : level_(level, Files(save_.Path(), "assets")), buildings_(level_.Get<Buildings>()), trains_(trains) {
    for (auto& tile : level_.GetMap().Tiles()) level_.GetMap().SetOpen(tile.hex, true);
    std::vector<Building*> camps;  // of nomads, who leave when their hex is opened
    for (auto& building : buildings_.All())
        if (building.Type() == BuildingTypes::Village) camps.push_back(&building);
    for (auto* camp : camps) buildings_.Remove(*camp);
    // A producer that gets all its goods can supply others.
    for (std::size_t known = 1; known != working_.size();) {
        known = working_.size();
        for (auto& building : buildings_.All())
            if (building.generator && !working_.contains(&building) &&
                std::ranges::all_of(building.data->consumedResources,
                                    [&](auto& input) { return CanSupply(input.resource, building); }))
                working_.insert(&building);
    }
}

bool Roads::IsLine(const Building& from, const Building& to) const {
    if (trains_ == Trains::StandStill) return FindLandUnderLine(level_.GetMap(), from, to).has_value();
    return !IsConnectionIntersected(level_.GetMap(), buildings_, from, to);
}

// Ports are paired by the sector that their route leads to, stations by their track.
bool Roads::IsRide(const Building& from, const Building& to) const {
    auto& level = buildings_.Level();
    if (from.Type() == BuildingTypes::RailroadStation && to.Type() == from.Type())
        return trains_ == Trains::Run &&
               FindAt(level.railroadData, from.hex)->railroadIndex == FindAt(level.railroadData, to.hex)->railroadIndex;
    auto isOutgoing = [&](const Building& port, const Building& other) {
        return FindAt(level.portData, port.hex)->sectorToOpen == level_.GetMap().At(other.hex).sector;
    };
    return from.Type() == BuildingTypes::Port && to.Type() == from.Type() &&
           (isOutgoing(from, to) || isOutgoing(to, from));
}

bool Roads::CanSend(const Building& maker, const IsMeant& isMeant) const {
    // What has to be reached without trains should be easy: no detour through a warehouse, and no line across the place
    // of a quest that isn't there now.
    const auto passesGoodsOn = [&](const Building& building) {
        return trains_ == Trains::Run ? building.kind->isWarehouse : building.Type() == BuildingTypes::Port;
    };
    std::vector reached{&maker};
    for (std::size_t i = 0; i < reached.size(); ++i)
        for (auto& next : buildings_.All()) {
            const bool isStop = passesGoodsOn(next) && std::ranges::count(reached, &next) == 0;
            if (!isStop && !isMeant(next)) continue;
            if (!IsRide(*reached[i], next) && !IsLine(*reached[i], next)) continue;
            if (isMeant(next)) return true;
            reached.push_back(&next);
        }
    return false;
}

bool Roads::CanSupply(ResourceId goods, const Building& to) const {
    return std::ranges::any_of(working_, [&](auto* maker) {
        return maker->data->producedResource == goods &&
               CanSend(*maker, [&](const Building& end) { return &end == &to; });
    });
}

bool Roads::IsUseful(const Building& producer) const {
    return CanSend(producer, [&](const Building& end) {
        return end.Type() == BuildingTypes::City ||
               std::ranges::count(end.data->consumedResources, producer.data->producedResource,
                                  &BuildingsSettings::ResourceData::resource) > 0;
    });
}

int Roads::CountQuests() const {
    return static_cast<int>(std::ranges::count_if(buildings_.Level().questsData, [&](auto& quest) {
        auto* camp = buildings_.TryGetBuilding(quest.At());
        return camp && std::ranges::all_of(quest.tasks, [&](auto& task) { return CanSupply(task.currency, *camp); });
    }));
}

bool Roads::CanReach(const GoalInfo& goal) const {
    const auto isAnySuppliable = [&](BuildingTypes type, auto&& isOfGoods) {
        return std::ranges::any_of(working_, [&](auto* maker) {
            return isOfGoods(*maker) && CanSend(*maker, [&](const Building& end) { return end.Type() == type; });
        });
    };
    const auto isAsked = [&](const Building& maker) { return maker.data->producedResource == goal.ResourceTypeGuid(); };
    if (goal.type == GoalStrategy::SELL_RESOURCE_N_TIMES_TO_CITY) return isAnySuppliable(BuildingTypes::City, isAsked);
    if (goal.type == GoalStrategy::SEND_N_RESOURCES_TO_ROCKET) return isAnySuppliable(BuildingTypes::Goal, isAsked);
    if (goal.type == GoalStrategy::SEND_TO_WAREHOUSE)
        return isAnySuppliable(BuildingTypes::Warehouse, [](auto&) { return true; });
    if (goal.type == GoalStrategy::COMPLETE_N_QUESTS) return CountQuests() >= goal.targetValueN;
    return true;
}

}  // namespace mapwright
