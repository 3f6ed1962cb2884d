#include "debug/AutoPlayer.h"
#include "features/goals/GoalService.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "features/rewards/RewardService.h"

namespace mapwright {

using namespace GoalStrategy;

bool AutoPlayer::HasFinishedLevel() const {
    auto& goals = scene_.Get<GoalService>();
    return goals.IsChestOpened() && goals.IsNextLevelAvailable();
}

// Hides the windows of chests, since nobody looks at them.
bool AutoPlayer::ClaimGoal() {
    if (scene_.Get<Map>().OpenCount() <= hexesBeforeGoals) return false;
    auto& chain = scene_.Get<IGoalService>().Chain();
    const auto unseen = scene_.Get<RewardService>().HideWindows();
    for (const auto& goal : GoalChain::Goals(chain.CurrentGoals())) {
        if (goal->Primary().Data().TimeAfterCompletion() < secondsBeforeClaim) continue;
        if (chain.TryClaim(*goal).IsRefused()) continue;
        Note(fmt::format("claims goal {}, {}{}", goal->Id(), goal->Info().type,
                         goal->GetGoalReward().isChest ? ", and opens its chest" : ""));
        return true;
    }
    return false;
}

bool AutoPlayer::OpenLevelChest() {
    const auto unseen = scene_.Get<RewardService>().HideWindows();
    if (scene_.Get<GoalService>().TryOpenChest().IsRefused()) return false;
    Note("opens the level's chest");
    return true;
}

bool AutoPlayer::IsAskedFor(const std::function<bool(const GoalInfo&)>& matches) const {
    if (scene_.Get<Map>().OpenCount() <= hexesBeforeGoals) return false;
    auto* goals = scene_.TryGet<IGoalService>();
    return goals && std::ranges::any_of(goals->Chain().CurrentGoals(),
                                        [&](auto& goal) { return !goal->IsCompleted() && matches(goal->Info()); });
}

bool AutoPlayer::IsSavingUp() const {
    return IsAskedFor([](auto& goal) { return goal.type == ACCUMULATE_N_COINS; });
}

bool AutoPlayer::AdvancesAGoal(const Building& from, const GoodsRoutes::Way& way) const {
    auto& to = *way.back().to;
    return IsAskedFor([&](const GoalInfo& goal) {
        if (goal.type == SEND_TO_WAREHOUSE) return to.Type() == BuildingTypes::Warehouse;
        if (goal.type == SELL_RESOURCE_N_TIMES_TO_CITY)
            return to.Type() == BuildingTypes::City && from.data->producedResource == goal.ResourceTypeGuid();
        return goal.type == CONNECT_BUILDINGS && way.size() == 1 && from.data->guid == goal.BuildingNGuid() &&
               to.data->guid == goal.BuildingMGuid();
    });
}

bool AutoPlayer::UpgradeForGoal() {
    for (auto& building : buildings_.All()) {
        auto wantsItHigher = [&](const GoalInfo& goal) {
            if (goal.type == LEVEL_UP_BUILDING) return building.data->guid == goal.BuildingNGuid();
            return goal.type == UPGRADE_ALL_BUILDINGS_IN_N_SECTOR_TO_M_LEVEL && building.level < goal.targetValueM &&
                   scene_.Get<Map>().At(building.hex).sector == goal.targetValueN;
        };
        if (building.generator && IsAskedFor(wantsItHigher) && TryUpgrade(building)) return true;
    }
    return false;
}

bool AutoPlayer::BuySoftUpgradeForGoal() {
    if (!IsAskedFor(
            [](auto& goal) { return goal.type == BUY_SOFT_UPGRADE_N_TIMES || goal.type == BUY_ALL_SOFT_UPGRADES; }))
        return false;
    return BuyAnySoftUpgrade();
}

bool AutoPlayer::BuyAnySoftUpgrade() {
    auto& upgrades = scene_.Get<SoftUpgradesService>();
    for (auto& item : upgrades.GetNotBoughtUpgrades()) {
        if (item.CostsCrystals() || upgrades.TryBuyItem(item).IsRefused()) continue;
        Note(fmt::format("buys soft upgrade {}", item.id));
        return true;
    }
    return false;
}

}  // namespace mapwright
