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

// Days are counted from the start of the day before the goal began, so that the first day already counts. An absence of
// any length counts as one day at most. A day that was counted only because of a wrong clock is taken back, but today
// always counts.
void SetFirstDay(GoalCounter& goal, TimeService& time, OfflineInfoService& offline) {
    auto& base = goal.Data().progressValue;
    const auto now = time.GetCurrentTimeStamp();
    const auto lastSeenAt = goal.Data().seenAt.value_or(now);
    // While the device's clock is far in the past, the game's time can be up to a day behind, and catches up later.
    const bool isBehind = lastSeenAt > now && lastSeenAt - now < secondsPerDay;
    if (!isBehind) goal.Data().seenAt = now;
    if (!goal.IsRestored()) {
        base += time.GetSecondsUntilMidnight() - 2 * secondsPerDay;
        return;
    }
    const auto absence = lastSeenAt > now ? now - offline.OfflineStartTime() : offline.TimeSinceOffline();
    const auto wasBehind = std::clamp<Amount>(lastSeenAt - offline.OfflineStartTime(), 0, secondsPerDay);
    base = AddSaturated(base, absence - std::clamp(absence, -secondsPerDay, secondsPerDay + wasBehind));
    base = std::min(base, now - secondsPerDay);
}

Flow<> CompareEachDay(GoalCounter& goal, AlarmOfflineClockManager& clocks) {
    while (true) {
        goal.Compare();
        const auto midnight = clocks.GetOrCreateMidnightClock();
        co_await midnight->Completed.Next();
    }
}

void CountDays(GoalCounter& goal, AlarmOfflineClockManager& clocks) {
    goal.Listening().Start(CompareEachDay(goal, clocks));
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
