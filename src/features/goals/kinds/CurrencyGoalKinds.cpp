#include "features/goals/kinds/GoalKindRows.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/core/ids/ResourceIds.h"
#include "world/economy/WalletService.h"

namespace mapwright {

namespace {

ResourceStorage& Crystals(WalletService& wallet) { return *wallet.TryGetStorage(Constants::UserResource::CRYSTAL); }

void CountGains(GoalCounter& goal, ResourceStorage& storage) {
    goal.On(storage.AddedOrRemoved, [&](const StorageChange& change) {
        if (change.amount >= 0) goal.Add(change.amount);
    });
}

void CountBalance(GoalCounter& goal, WalletService& wallet) {
    goal.Recount([&] { goal.Set(wallet.Coin().Count()); }, wallet.Coin().AddedOrRemoved);
}

// Players are never asked to spend more stars than their items can still take.
void CountSpentStars(GoalCounter& goal, WalletService& wallet, InventoryFeature& inventory) {
    Amount starsToTop = 0;
    for (auto& item : inventory.Items())
        for (int level = item.Level(); level < item.MaxLevel(); ++level)
            starsToTop += item.upgradeInfo.StepFrom(level).starsCount;
    if (std::ranges::all_of(inventory.Items(), &InventoryItem::IsMaxLevel) ||
        starsToTop < goal.TargetProgress() - goal.CurrentProgress())
        goal.Complete();
    CountLosses(goal, wallet.Star());
}

}  // namespace

void CountLosses(GoalCounter& goal, ResourceStorage& storage) {
    goal.On(storage.AddedOrRemoved, [&](const StorageChange& change) {
        if (change.amount <= 0) goal.Add(-change.amount);
    });
}

void AddCurrencyGoalKinds(Container& scene) {
    using namespace GoalStrategy;
    AddGoalKind(scene, {.id = ACCUMULATE_N_COINS, .count = CountBalance});
    AddGoalKind(scene, {.id = EARN_N_COIN,
                        .count = [](GoalCounter& goal, WalletService& wallet) { CountGains(goal, wallet.Coin()); }});
    AddGoalKind(scene, {.id = EARN_N_CRYSTALS,
                        .count = [](GoalCounter& goal, WalletService& wallet) { CountGains(goal, Crystals(wallet)); }});
    AddGoalKind(scene, {.id = EARN_N_STARS,
                        .count = [](GoalCounter& goal, WalletService& wallet) { CountGains(goal, wallet.Star()); }});
    AddGoalKind(scene, {.id = SPEND_N_CRYSTALS, .count = [](GoalCounter& goal, WalletService& wallet) {
                            CountLosses(goal, Crystals(wallet));
                        }});
    AddGoalKind(scene, {.id = SPEND_N_STARS, .count = CountSpentStars});
}

}  // namespace mapwright
