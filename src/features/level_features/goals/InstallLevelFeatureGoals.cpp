#include "features/goals/GoalKind.h"
#include "features/level_features/boosters/BoosterFeature.h"
#include "features/level_features/map_coins/MapCoinsFeature.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "features/rewards/chests/ChestController.h"

namespace mapwright {
namespace {

// No goal makes the player spend crystals.
Amount CountWithoutCrystals(auto&& items) {
    return std::ranges::count_if(items, std::not_fn(&SoftUpgradeItem::CostsCrystals));
}

Amount AllUpgrades(GoalCounter&, SoftUpgradesService& upgrades) { return CountWithoutCrystals(upgrades.AllUpgrades()); }

void CountAllUpgrades(GoalCounter& goal, SoftUpgradesService& upgrades) {
    goal.Recount([&] { goal.SetLatched(CountWithoutCrystals(upgrades.GetBoughtUpgrades())); }, upgrades.UpgradeApplied);
}

void CountUpgrades(GoalCounter& goal, SoftUpgradesService& upgrades) {
    goal.Recount([&] { goal.SetLatched(upgrades.BoughtCount()); }, upgrades.UpgradeApplied);
}

void CountNewUpgrades(GoalCounter& goal, SoftUpgradesService& upgrades) { goal.AddOneOn(upgrades.Buy); }
void CountBoosters(GoalCounter& goal, BoosterFeature& boosters) { goal.AddOneOn(boosters.OnBoosterEnabled); }
void CountMapCoins(GoalCounter& goal, MapCoinsFeature& coins) { goal.AddOneOn(coins.Collected); }
void CountChests(GoalCounter& goal, ChestController& chests) { goal.AddOneOn(chests.OnChestOpen); }

}  // namespace

// Adds the goal kinds that count upgrades, boosters, coins and chests.
void InstallLevelFeatureGoalRules(Container& scene) {
    using namespace GoalStrategy;
    AddGoalKind(scene, {.id = BUY_ALL_SOFT_UPGRADES, .target = AllUpgrades, .count = CountAllUpgrades});
    AddGoalKind(scene, {.id = BUY_SOFT_UPGRADE_N_TIMES, .count = CountUpgrades});
    AddGoalKind(scene, {.id = BUY_SOFT_UPGRADE_N_TIMES, .variant = sinceGoalBegan, .count = CountNewUpgrades});
    AddGoalKind(scene, {.id = ACTIVATE_N_BOOSTER, .count = CountBoosters});
    AddGoalKind(scene, {.id = COLLECT_N_MAP_COINS, .count = CountMapCoins});
    AddGoalKind(scene, {.id = OPEN_N_CHESTS, .count = CountChests});
}

}  // namespace mapwright
