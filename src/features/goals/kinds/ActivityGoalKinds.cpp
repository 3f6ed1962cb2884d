#include <algorithm>

#include "engine/flow/Signals.h"
#include "features/goals/kinds/GoalKindRows.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/OfflineInfoService.h"
#include "world/economy/OfferSignals.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {

namespace {

void CountLevels(GoalCounter& goal, IFinishLevelNotificator& finish) { goal.AddOneOn(finish.LevelFinished); }

Amount AdsWatched(GoalCounter&, GameStateDataLayer& gameState) { return gameState->totalAdWatched; }

void CountAds(GoalCounter& goal, GameStateDataLayer& gameState) {
    goal.Recount([&] { goal.Compare(); }, gameState.TotalRewardsAdChanged);
}

Amount PurchasesMade(GoalCounter&, GameStateDataLayer& gameState) { return gameState->totalPurchaseMade; }

void CountPurchases(GoalCounter& goal, Signals& signals) {
    goal.Recount([&] { goal.Compare(); }, signals.Get<OfferPurchaseSuccessSignal>());
}

Amount Now(GoalCounter&, TimeService& time) { return time.GetCurrentTimeStamp(); }

// Days count from the start of the day before the goal's first. A start on another date than that of the last count
// adds one day, however long the absence was or whatever the clock showed: so a wrong one may add a day, but takes
// none.
void SetFirstDay(GoalCounter& goal, TimeService& time, OfflineInfoService& offline) {
    auto& base = goal.Data().progressValue;
    const auto now = time.GetCurrentTimeStamp(), leftAt = offline.OfflineStartTime();
    Amount days = 1;
    if (goal.IsRestored()) {
        const auto countedAt = goal.Data().seenAt.value_or(leftAt);
        // Beside a clock that is back the game's time can stand still for a day, and the new day has no date.
        const bool isNewDay = now < leftAt || ToLocalTimeDays(now) != ToLocalTimeDays(countedAt);
        days = std::max<Amount>(SubtractSaturated(countedAt, base) / secondsPerDay, 0) + (isNewDay ? 1 : 0);
    }
    base = SubtractSaturated(now + time.GetSecondsUntilMidnight(), MultiplySaturated(days + 1, secondsPerDay));
}

Flow<> CompareEachDay(GoalCounter& goal, AlarmOfflineClockManager& clocks, TimeService& time) {
    while (true) {
        goal.Data().seenAt = time.GetCurrentTimeStamp();
        goal.Compare();
        const auto midnight = clocks.GetOrCreateMidnightClock();
        co_await midnight->Completed.Next();
    }
}

void CountDays(GoalCounter& goal, AlarmOfflineClockManager& clocks, TimeService& time) {
    goal.Listening().Start(CompareEachDay(goal, clocks, time));
}

}  // namespace

void AddActivityGoalKinds(Container& scene) {
    using namespace GoalStrategy;
    AddGoalKind(scene, {.id = COMPLETE_N_LEVELS, .count = CountLevels});
    AddGoalKind(scene, {.id = MAKE_N_PURCHASE, .count = CountPurchases, .total = PurchasesMade});
    AddGoalKind(scene, {.id = WATCH_REWARD_N_TIMES, .count = CountAds, .total = AdsWatched});
    AddGoalKind(scene, {.id = LOGIN_IN_GAME_N_TIMES,
                        .count = CountDays,
                        .total = Now,
                        .totalPerStep = secondsPerDay,
                        .populate = SetFirstDay});
}

}  // namespace mapwright
