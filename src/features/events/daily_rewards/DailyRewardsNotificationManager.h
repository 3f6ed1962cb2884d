#pragma once
#include "features/events/daily_rewards/DailyRewardManager.h"
#include "features/events/daily_rewards/QuestsManager.h"

namespace mapwright {

// Counts what the player can claim at the moment: the numbers on the feature's button and on the tabs of its window.
class DailyRewardsNotificationManager {
public:
    DailyRewardsNotificationManager(const QuestsManager& daily, const QuestsManager& weekly,
                                    const DailyRewardManager& calendar)
        : daily_(daily), weekly_(weekly), calendar_(calendar) {}

    int DailyQuestsNotificationsCount() const { return CountOf(daily_); }
    int WeeklyQuestsNotificationsCount() const { return CountOf(weekly_); }
    int DailyRewardNotificationsCount() const { return calendar_.ReadyToCollectRewardsCount(); }
    int TotalNotificationsCount() const {
        return DailyQuestsNotificationsCount() + WeeklyQuestsNotificationsCount() + DailyRewardNotificationsCount();
    }

private:
    static int CountOf(const QuestsManager& quests) {
        return quests.ReadyToCollectQuestsCount() + quests.UnclaimedMilestonesCount();
    }

    const QuestsManager &daily_, &weekly_;
    const DailyRewardManager& calendar_;
};

}  // namespace mapwright
