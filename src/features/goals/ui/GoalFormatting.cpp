#include "features/goals/ui/GoalFormatting.h"

#include "engine/data/Localization.h"
#include "services/core/texts/NumberText.h"

namespace mapwright {
namespace {

using namespace GoalStrategy;

std::string ImageOf(const auto* building) { return building ? building->buildingImage : ""; }

std::string NameOf(const auto* entry) { return entry ? Localized(entry->localizationNameKey) : ""; }

}  // namespace

std::string GoalFormatting::FormatDescription(const GoalItem& goal) const {
    const auto key = goal.Kind().look.descriptionKey;
    if (key.empty()) return "goal_" + goal.Info().type;  // so that the author of a kind sees what it lacks
    const auto [first, second] = Words(goal);
    return Localized(key, {first, second});
}

std::pair<std::string, std::string> GoalFormatting::Words(const GoalItem& goal) const {
    if (goal.Stages()) return {ToKFormat(goal.Target()), {}};
    auto& info = goal.Info();
    const auto n = ToKFormat(info.targetValueN);
    switch (goal.Kind().look.words) {
        case GoalWords::N:
            return {n, {}};
        case GoalWords::NAndResource:
            return {n, GetResourceName(info.ResourceTypeGuid())};
        case GoalWords::NAndItem:
            return {n, GetItemName(info.InventoryItemGuid())};
        case GoalWords::NAndM:
            return {n, ToKFormat(Amount{info.targetValueM})};
        case GoalWords::Building:
            return {GetBuildingName(info.BuildingNGuid()), {}};
        case GoalWords::BuildingAndN:
            return {GetBuildingName(info.BuildingNGuid()), n};
        case GoalWords::TwoBuildings:
            return {GetBuildingName(info.BuildingNGuid()), GetBuildingName(info.BuildingMGuid())};
        case GoalWords::None:
            break;
    }
    return {};
}

std::string GoalFormatting::GetIconForGoal(const GoalItem& goal) const {
    auto& info = goal.Info();
    if (const auto icon = goal.Kind().look.icon; !icon.empty()) return std::string(icon);
    if (!info.buildingNType.empty()) return ImageOf(kinds_.GetByGuid(info.BuildingNGuid()));
    if (auto* resource = resources_.TryGetResourceType(info.ResourceTypeGuid())) return resource->icon;
    if (!info.inventoryItemType.empty()) {
        auto* item = inventory_.TryGetItemByKey(info.InventoryItemGuid());
        return item ? item->settings.icon : "";
    }
    return info.type == RECEIVE_CITY_INCOME ? CityImage() : "";
}

std::string GoalFormatting::CityImage() const {
    auto* city = From(buildings_.All()).FirstOrDefault([](auto& any) { return any.Type() == BuildingTypes::City; });
    auto* own = city ? cities_.Find(std::string_view(city->cityName)) : nullptr;
    return ImageOf(own ? own : From(cities_.All()).FirstOrDefault());
}

std::string GoalFormatting::GetAdditiveIconForGoal(const GoalItem& goal) const {
    auto& info = goal.Info();
    if (info.type == CONNECT_BUILDINGS) return ImageOf(kinds_.GetByGuid(info.BuildingMGuid()));
    if (info.type == SEND_N_RESOURCES_TO_ROCKET) return ImageOf(kinds_.GetByType(BuildingTypes::Goal));
    if (info.type == SELL_RESOURCE_N_TIMES_TO_CITY) return ImageOf(kinds_.GetByType(BuildingTypes::City));
    return {};
}

std::string_view GoalFormatting::GetIconPrefabForGoal(const GoalItem& goal) {
    auto& type = goal.Info().type;
    if (type == CONNECT_BUILDINGS) return "Double";
    return type == SEND_N_RESOURCES_TO_ROCKET || type == SELL_RESOURCE_N_TIMES_TO_CITY ? "DoubleResource" : "Single";
}

std::string GoalFormatting::GetBuildingName(BuildingTypeId id) const { return NameOf(kinds_.GetByGuid(id)); }

std::string GoalFormatting::GetResourceName(ResourceId id) const { return NameOf(resources_.TryGetResourceType(id)); }

std::string GoalFormatting::GetItemName(ResourceId id) const {
    auto* item = inventory_.TryGetItemByKey(id);
    return item ? Localized(item->settings.localizationTitleKey) : "";
}

}  // namespace mapwright
