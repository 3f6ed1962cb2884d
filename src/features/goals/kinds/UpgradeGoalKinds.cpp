#include "engine/flow/Signals.h"
#include "features/goals/kinds/GoalKindRows.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "world/economy/Buildings.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {

namespace {

void CountHighestLevel(GoalCounter& goal, Buildings& buildings) {
    auto count = [&, type = goal.Info().BuildingNGuid()] {
        int highest = 0;
        for (auto& building : buildings.All())
            if (building.data->guid == type) highest = std::max(highest, building.level);
        goal.Set(highest);
    };
    goal.Recount(count, buildings.LeveledUp);
}

void CountUpgrades(GoalCounter& goal, Signals& signals) { goal.AddOneOn(signals.Get<UpgradeBuildingSignal>()); }

void CountCityUpgrades(GoalCounter& goal, Signals& signals) {
    goal.On(signals.Get<UpgradeBuildingSignal>(), [&](const UpgradeBuildingSignal& upgrade) {
        if (upgrade.building.Type() == BuildingTypes::City) goal.Add(1);
    });
}

// How many producers in the goal's sector have at least this level.
Amount Producers(const GoalCounter& goal, const Map& map, const Buildings& buildings, int level) {
    return std::ranges::count_if(buildings.All(), [&](const Building& building) {
        return building.generator && building.level >= level && map.At(building.hex).sector == goal.Info().targetValueN;
    });
}

Amount AllProducers(GoalCounter& goal, Map& map, Buildings& buildings) { return Producers(goal, map, buildings, 0); }

void CountUpgradedProducers(GoalCounter& goal, Map& map, Buildings& buildings) {
    goal.Recount([&] { goal.SetLatched(Producers(goal, map, buildings, goal.Info().targetValueM)); },
                 buildings.LeveledUp);
}

void CountItemLevel(GoalCounter& goal, InventoryFeature& inventory) {
    if (auto* item = inventory.TryGetItemByKey(goal.Info().InventoryItemGuid()))
        goal.Recount([&goal, item] { goal.Set(item->Level()); }, item->OnUpgradeOrExistsChanged);
}

void CountAnyItemLevels(GoalCounter& goal, InventoryFeature& inventory) { CountItemUpgrades(goal, inventory); }

}  // namespace

void CountItemUpgrades(GoalCounter& goal, Inventory& inventory) {
    auto hasTooFewLevels = [&](auto& item) { return item.MaxLevel() - item.Level() < goal.TargetProgress(); };
    if (std::ranges::all_of(inventory.Items(), hasTooFewLevels)) goal.Complete();
    for (auto& item : inventory.Items()) goal.AddOneOn(item.OnUpgradeOrExistsChanged);
}

void AddUpgradeGoalKinds(Container& scene) {
    using namespace GoalStrategy;
    AddGoalKind(scene, {.id = LEVEL_UP_BUILDING, .count = CountHighestLevel});
    AddGoalKind(scene, {.id = UPGRADE_N_BUILDINGS, .count = CountUpgrades});
    AddGoalKind(scene, {.id = UPGRADE_CITY_N_TIMES, .count = CountCityUpgrades});
    AddGoalKind(
        scene,
        {.id = UPGRADE_ALL_BUILDINGS_IN_N_SECTOR_TO_M_LEVEL, .target = AllProducers, .count = CountUpgradedProducers});
    AddGoalKind(scene, {.id = UPGRADE_INVENTORY_ITEM_TO_N_LEVEL, .count = CountItemLevel});
    AddGoalKind(scene, {.id = UPGRADE_ANY_INVENTORY_ITEM_N_TIMES, .count = CountAnyItemLevels});
}

}  // namespace mapwright
