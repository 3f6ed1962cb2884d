#pragma once
#include "features/events/daily_rewards/DailyRewardManager.h"
#include "features/events/daily_rewards/QuestsManager.h"

namespace mapwright {

class AnalyticsManager;

// Reports what the feature offers and what the player takes. Its counters are saved in the feature's record.
class DailyRewardsAnalytics {
public:
    DailyRewardsAnalytics(AnalyticsManager& analytics, Signals& signals, DailyRewardsAnalyticData& data)
        : analytics_(analytics), signals_(signals), data_(data) {}

    // Call this before the quests and the calendar start, so that their first packs and day are reported.
    void Initialize(QuestsManager& daily, QuestsManager& weekly, DailyRewardManager& calendar);

private:
    // What differs between daily and weekly quests.
    struct Pack {
        const QuestsManager& quests;
        std::string_view kind, namePrefix;
        std::set<std::int32_t>& reported;
        std::int32_t& number;
    };

    void Follow(QuestsManager& quests, const Pack& pack);
    void TrackQuestsAvailable(const Pack& pack);
    void TrackQuestDone(const Pack& pack, const GoalItem& quest);
    void TrackQuestClaimed(const Pack& pack, const GoalItem& quest);
    void TrackChestClaimed(const Pack& pack, const QuestMilestoneClaimedSignal& chest);
    static Json::Members Describe(const Pack& pack, const GoalItem& quest);
    void Track(std::string_view event, const Pack& pack, Json::Members what, const Json::Members& more = {});
    void OnDayCounted(const DailyRewardManager& calendar);
    void TrackDay(std::string_view event, const DailyReward& day);

    AnalyticsManager& analytics_;
    Signals& signals_;
    DailyRewardsAnalyticData& data_;
    Scope listening_;
};

}  // namespace mapwright
