#pragma once
#include "EventGame.h"
#include "engine/widgets/Visuals.h"
#include "features/events/daily_rewards/DailyRewardsFeature.h"

namespace mapwright {

class DailyGame : public EventGame {
protected:
    void OpenDaily(std::string_view tab = {}) {
        Tap("DailyRewardsHudButton");
        ASSERT_EQ(TopWindow(), "DailyRewardsWindow");
        if (!tab.empty()) Tap(tab);
        tester->Run(0.5f);
    }
    void PassMidnight() {
        SkipTime(Get<TimeService>().GetSecondsUntilMidnight());
        tester->Run(2);
    }

    DailyRewardsFeature& Daily() { return Get<DailyRewardsFeature>(); }
    DailyRewardManager& Calendar() { return Daily().dailyRewardManager; }
    QuestsManager& Quests() { return Daily().dailyQuestsManager; }
    QuestsManager& Weekly() { return Daily().weeklyQuestsManager; }
};

}  // namespace mapwright
