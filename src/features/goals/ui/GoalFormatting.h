#pragma once
#include "features/goals/GoalItem.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "world/economy/Buildings.h"

namespace mapwright {

// Returns the words and pictures of a goal, from the `GoalLook` of its kind. Pictures are given by address. Anything
// that is missing from the catalogues gets an empty name and picture.
class GoalFormatting {
public:
    GoalFormatting(const BuildingSettingProvider& kinds, const ResourceSettingsProvider& resources,
                   const InventoryRepository& inventory, const CityConfig& cities, const Buildings& buildings)
        : kinds_(kinds), resources_(resources), inventory_(inventory), cities_(cities), buildings_(buildings) {}

    std::string FormatDescription(const GoalItem& goal) const;
    std::string GetIconForGoal(const GoalItem& goal) const;
    std::string GetAdditiveIconForGoal(const GoalItem& goal) const;      // the goal's second picture: the destination
    static std::string_view GetIconPrefabForGoal(const GoalItem& goal);  // a state of the layout `GoalIcons`

    std::string GetBuildingName(BuildingTypeId id) const;
    std::string GetResourceName(ResourceId id) const;
    std::string GetItemName(ResourceId id) const;

private:
    std::pair<std::string, std::string> Words(const GoalItem& goal) const;
    std::string CityImage() const;

    const BuildingSettingProvider& kinds_;
    const ResourceSettingsProvider& resources_;
    const InventoryRepository& inventory_;
    const CityConfig& cities_;
    const Buildings& buildings_;
};

}  // namespace mapwright
