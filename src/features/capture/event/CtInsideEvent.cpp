#include "features/capture/event/CtInsideEvent.h"

#include "features/capture/analytics/CtAnalyticsService.h"
#include "features/capture/event/GlobalEventTimer.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/level_features/offline_income/OfflineIncomeService.h"
#include "services/persistence/SaveService.h"

namespace mapwright {

void CtInsideEvent::Initialize() {
    end_ = timer_.EventEnd.Connect([this] {
        if (const auto earned = income_.Unclaimed()) income_.Collect(*earned, earned->coins, earned->stars);
        leaderboard_.Dispose();
        battlePass_.StopCounting();
        saves_.Commit();
        Ended.Raise();
    });
    analytics_.SetTime(timer_.StartTime, timer_.EndTime);
    leaderboard_.SetTime(timer_.StartTime, timer_.EndTime);
    leaderboard_.Initialize();
    leaderboard_.Resume();
    battlePass_.Initialize();
    battlePass_.Resume(timer_.StartTime, timer_.EndTime);
}

}  // namespace mapwright
