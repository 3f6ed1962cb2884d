#include "features/capture/goals/CtGoalKinds.h"

#include "features/capture/record/CtConfigProvider.h"
#include "features/goals/kinds/GoalKindRows.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/core/ids/ResourceIds.h"
#include "world/economy/Buildings.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/OpenHexCommand.h"

namespace mapwright {
namespace {

// Counts the buildings that the player holds now, and then each one that they open. Those lost to rivals are only
// subtracted when the map is next loaded.
void CountBuildingsOfType(GoalCounter& goal, const Map& map, const MapRules& rules, Buildings& buildings,
                          Signals& signals) {
    const auto isWanted = [type = goal.Info().BuildingNGuid()](const Building& any) { return any.data->guid == type; };
    goal.Set(std::ranges::count_if(buildings.All(), [&](const Building& building) {
        return isWanted(building) && rules.IsOwnedByPlayer(map.At(building.hex));
    }));
    goal.On(signals.Get<MapOpenTileSignal>(), [=, &goal, &buildings](const MapOpenTileSignal& opened) {
        auto* building = buildings.TryGetBuilding(opened.hex);
        if (building && isWanted(*building)) goal.Add(1);
    });
}

// Only buildings that the player holds count. While there are none, the goal stays as it was.
void CountHighestLevel(GoalCounter& goal, const Map& map, const MapRules& rules, Buildings& buildings,
                       Signals& signals) {
    const auto type = goal.Info().BuildingNGuid();
    const auto count = [=, &goal, &map, &rules, &buildings] {
        int highest = 0;
        for (auto& building : buildings.All())
            if (building.data->guid == type && rules.IsOwnedByPlayer(map.At(building.hex)))
                highest = std::max(highest, building.level);
        if (highest > 0) goal.Set(highest);
    };
    goal.Recount(count, signals.Get<UpgradeBuildingSignal>());
    goal.On(signals.Get<MapOpenTileSignal>(), [=, &buildings](const MapOpenTileSignal& opened) {
        auto* building = buildings.TryGetBuilding(opened.hex);
        if (building && building->data->guid == type) count();
    });
}

Amount AllStages(GoalCounter&, SoftUpgradesService& upgrades) { return upgrades.LevelSoftUpgradesCount(); }

void CountStages(GoalCounter& goal, SoftUpgradesService& upgrades) {
    goal.Recount([&] { goal.SetLatched(upgrades.BoughtCount()); }, upgrades.Buy);
}

void CountSpentTokens(GoalCounter& goal, WalletService& wallet) {
    if (auto* tokens = wallet.TryGetStorage(CtConstants::Resource::ROYAL_MACHINE_TOKEN)) CountLosses(goal, *tokens);
}

// If there are no advisors, the goal counts as complete: it could never be reached.
void CountAdvisorLevels(GoalCounter& goal, const CtConfigProvider& config, const InventoryRepository& inventory) {
    auto& known = config.Config().advisorUpgradesInfo.advisors;
    auto* advisors = known.empty() ? nullptr : inventory.TryGetFeature(known.front().id);
    advisors ? CountItemUpgrades(goal, *advisors) : goal.Complete();
}

// A goal that was complete at the last visit stays complete until the advisor changes.
void CountAdvisorLevel(GoalCounter& goal, const InventoryRepository& inventory) {
    auto* advisor = inventory.TryGetItemByKey(goal.Info().InventoryItemGuid());
    if (!advisor) return;
    goal.SetLatched(advisor->Level());
    goal.On(advisor->OnUpgradeOrExistsChanged, [&goal, advisor] { goal.Set(advisor->Level()); });
}

}  // namespace

void AddCtGoalKinds(Container& scene) {
    using namespace GoalStrategy;
    AddGoalKind(scene, {.id = OPEN_BUILDING, .count = CountBuildingsOfType});
    AddGoalKind(scene, {.id = LEVEL_UP_BUILDING, .count = CountHighestLevel});
    AddGoalKind(scene, {.id = BUY_ALL_SOFT_UPGRADES, .target = AllStages, .count = CountStages});
    AddGoalKind(scene, {.id = SPEND_N_TOKENS, .count = CountSpentTokens});
    AddGoalKind(scene, {.id = UPGRADE_ANY_INVENTORY_ITEM_N_TIMES, .count = CountAdvisorLevels});
    AddGoalKind(scene, {.id = UPGRADE_INVENTORY_ITEM_TO_N_LEVEL, .count = CountAdvisorLevel});
}

}  // namespace mapwright
