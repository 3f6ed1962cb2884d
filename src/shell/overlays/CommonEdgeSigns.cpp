#include "shell/overlays/CommonEdgeSigns.h"

#include <ranges>

namespace mapwright {

void CommonEdgeSigns::AddSigns(std::vector<EdgeSign>& signs) {
    AddSectorSign(signs);
    AddCitySigns(signs);
    if (services_.goal) AddGoalSign(signs);
    if (services_.overload) AddOverloadSigns(signs);
    if (services_.quests) AddQuestSigns(signs);
}

void CommonEdgeSigns::AddSectorSign(std::vector<EdgeSign>& signs) const {
    auto& sectors = services_.sectors;
    for (auto& lock : sectors.SectorLocks() | std::views::reverse)
        if (sectors.IsSectorAvailableToBuy(lock.sector))
            return signs.push_back({&PointerSettings::NewSectorPointer, lock.hex});
}

void CommonEdgeSigns::AddCitySigns(std::vector<EdgeSign>& signs) const {
    for (auto& city : services_.economy.cities.All())
        if (auto label = city.isUpdateAvailable ? LabelOf(*city.building, services_.economy) : std::nullopt;
            label && label->growth && label->growth->progress == 1)
            signs.push_back({&PointerSettings::CityPointer, city.building->hex, city.building});
}

void CommonEdgeSigns::AddGoalSign(std::vector<EdgeSign>& signs) const {
    auto* goal = services_.goal;
    if (goal->IsWaitingForLine() && goal->Rocket()->open)
        signs.push_back({&PointerSettings::GoalPointer, goal->Rocket()->hex, goal->Rocket()});
}

void CommonEdgeSigns::AddOverloadSigns(std::vector<EdgeSign>& signs) const {
    for (auto& building : services_.buildings.All()) {
        const bool needsGoods =
            building.Type() == BuildingTypes::Factory && building.generator && !building.generator->in.empty();
        if (needsGoods && services_.overload->IsBuildingOverloaded(building))
            signs.push_back(
                {&PointerSettings::BuildingOverloadPointer, building.hex, &building, OverloadIconOf(building)});
    }
}

// The icon of the first goods that the factory has too many of.
std::string_view CommonEdgeSigns::OverloadIconOf(const Building& factory) const {
    for (auto& input : factory.generator->in)
        if (input.storage->Count() >= services_.overload->BuildingOverloadResourceAmount())
            if (auto* type = services_.resources.TryGetResourceType(input.storage->Resource())) return type->icon;
    return {};
}

void CommonEdgeSigns::AddQuestSigns(std::vector<EdgeSign>& signs) const {
    for (auto& quest : services_.quests->Quests())
        if (quest.IsReadyToCollect())
            signs.push_back({&PointerSettings::MapQuestsPointer, quest.building->hex, quest.building});
}

}  // namespace mapwright
