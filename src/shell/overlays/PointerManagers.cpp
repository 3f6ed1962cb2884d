#include "shell/overlays/PointerManagers.h"

#include <ranges>

namespace mapwright {

PointerManagers::PointerManagers(const MapSectors& sectors, Buildings& buildings, const MapEconomy& economy,
                                 const ResourceSettingsProvider& resources, const GoalBuilding* goal,
                                 const IBuildingOverload* overload, const MapQuestsFeature* quests)
    : sectors_(sectors),
      buildings_(buildings),
      economy_(economy),
      resources_(resources),
      goal_(goal),
      overload_(overload),
      quests_(quests) {}

void PointerManagers::AddSigns(std::vector<EdgeSign>& signs) {
    AddSectorPointer(signs);
    AddCityPointers(signs);
    if (goal_) AddGoalPointer(signs);
    if (overload_) AddBuildingOverloadPointers(signs);
    if (quests_) AddMapQuestsPointers(signs);
}

void PointerManagers::AddSectorPointer(std::vector<EdgeSign>& signs) const {
    for (auto& lock : sectors_.SectorLocks() | std::views::reverse)
        if (sectors_.IsSectorAvailableToBuy(lock.sector))
            return signs.push_back({&PointerSettings::NewSectorPointer, lock.hex});
}

void PointerManagers::AddCityPointers(std::vector<EdgeSign>& signs) const {
    for (auto& city : economy_.cities.All())
        if (auto label = city.isUpdateAvailable ? LabelOf(*city.building, economy_) : std::nullopt;
            label && label->growth && label->growth->progress == 1)
            signs.push_back({&PointerSettings::CityPointer, city.building->hex, city.building});
}

void PointerManagers::AddGoalPointer(std::vector<EdgeSign>& signs) const {
    if (goal_->IsWaitingForLine() && goal_->Rocket()->open)
        signs.push_back({&PointerSettings::GoalPointer, goal_->Rocket()->hex, goal_->Rocket()});
}

void PointerManagers::AddBuildingOverloadPointers(std::vector<EdgeSign>& signs) const {
    for (auto& building : buildings_.All()) {
        const bool needsGoods =
            building.Type() == BuildingTypes::Factory && building.generator && !building.generator->in.empty();
        if (needsGoods && overload_->IsBuildingOverloaded(building))
            signs.push_back(
                {&PointerSettings::BuildingOverloadPointer, building.hex, &building, OverloadIconOf(building)});
    }
}

// Of the first goods that it has too many of.
std::string_view PointerManagers::OverloadIconOf(const Building& factory) const {
    for (auto& input : factory.generator->in)
        if (input.storage->Count() >= overload_->BuildingOverloadResourceAmount())
            if (auto* type = resources_.TryGetResourceType(input.storage->Resource())) return type->icon;
    return {};
}

void PointerManagers::AddMapQuestsPointers(std::vector<EdgeSign>& signs) const {
    for (auto& quest : quests_->Quests())
        if (quest.IsReadyToCollect())
            signs.push_back({&PointerSettings::MapQuestsPointer, quest.building->hex, quest.building});
}

}  // namespace mapwright
