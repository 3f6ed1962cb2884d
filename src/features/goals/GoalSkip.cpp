#include "features/goals/GoalSkip.h"

#include "features/goals/GoalsAnalyticsNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/AdsService.h"
#include "world/economy/WalletService.h"

namespace mapwright {

bool GoalSkip::IsEnabled() const { return config_.isGoalSkipEnabled == 1; }

Refusal GoalSkip::Check(const GoalItem& goal) const {
    if (!CanSkip(goal)) return Refusal::NotAvailable;
    if (goal.IsPrimaryStrategyCompleted()) return Refusal::None;
    return wallet_.Check({Constants::UserResource::CRYSTAL, GEM_PRICE});
}

Refusal GoalSkip::TrySkipForCrystals(GoalItem& goal) {
    if (auto refusal = wallet_.Pay(Check(goal), Constants::Analytics::Withdraw::GOAL_SKIP); refusal.IsRefused())
        return refusal;
    Finish(goal);
    return Refusal::None;
}

Flow<bool> GoalSkip::SkipForAd(std::shared_ptr<GoalItem> goal, std::function<void()> onUnavailable) {
    if (!CanSkip(*goal)) co_return false;
    if (!goal->IsPrimaryStrategyCompleted()) {
        const bool isWatched =
            co_await ads_.ShowRewarded(Constants::AdsPlacements::GOAL_SKIP_REWARDED, std::move(onUnavailable));
        if (!isWatched || !chain_.IsRunning(*goal)) co_return false;
    }
    Finish(*goal);
    co_return true;
}

void GoalSkip::Finish(GoalItem& goal) {
    const auto alive = goal.shared_from_this();
    if (!goal.IsPrimaryStrategyCompleted()) {
        Skipping.Raise();
        goal.ForceComplete();
    }
    chain_.FinishGoal(goal);
}

}  // namespace mapwright
