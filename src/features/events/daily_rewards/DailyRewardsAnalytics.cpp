#include "features/events/daily_rewards/DailyRewardsAnalytics.h"

#include <fmt/ranges.h>

#include "engine/flow/Signals.h"
#include "features/events/daily_rewards/DailyRewardsAnalyticsNames.h"
#include "services/wrapper/AnalyticsManager.h"
#include "world/economy/ResourceStorage.h"

namespace mapwright {

namespace Names = Constants::Analytics::DailyRewards;

void DailyRewardsAnalytics::Initialize(QuestsManager& daily, QuestsManager& weekly, DailyRewardManager& calendar) {
    Follow(daily,
           {daily, Names::DAILY, Names::DAILY_MISSIONS, data_.dailyQuestCompleteIndex, data_.dailyQuestPackNumber});
    Follow(weekly, {weekly, Names::WEEKLY, Names::WEEKLY_MISSIONS, data_.weeklyQuestCompleteIndex,
                    data_.weeklyQuestPackNumber});
    listening_.Add(calendar.DailyRewardClaimed.Connect([this](const DailyReward& day) {
        data_.isDailyRewardTracked = false;
        TrackDay(Names::DAILY_REWARD_CLAIMED, day);
    }));
    listening_.Add(
        calendar.OnDailyRewardResetAlarmClockComplete.Connect([this, &calendar] { OnDayCounted(calendar); }));
}

void DailyRewardsAnalytics::Follow(QuestsManager& quests, const Pack& pack) {
    listening_.Add(quests.QuestsRestarted.Connect([this, pack] { TrackQuestsAvailable(pack); }));
    listening_.Add(quests.QuestCompleted.Connect([this, pack](GoalItem& quest) { TrackQuestDone(pack, quest); }));
    listening_.Add(
        quests.Quests().RewardTaken.Connect([this, pack](GoalItem& quest) { TrackQuestClaimed(pack, quest); }));
    listening_.Add(signals_.Get<QuestMilestoneClaimedSignal>().Connect([this, pack](const auto& chest) {
        if (chest.isWeekly == pack.quests.IsWeekly()) TrackChestClaimed(pack, chest);
    }));
}

void DailyRewardsAnalytics::TrackQuestsAvailable(const Pack& pack) {
    ++pack.number;
    pack.reported.clear();
    std::vector<std::string_view> names;
    for (auto& quest : pack.quests.Quests().CurrentGoals()) {
        if (quest->IsCompleted()) TrackQuestDone(pack, *quest);
        names.push_back(quest->Info().type);
    }
    Track(Names::QUEST_AVAILABLE, pack,
          {{"event_name", fmt::format("{}", fmt::join(names, ", "))}, {"type", pack.kind}});
}

void DailyRewardsAnalytics::TrackQuestDone(const Pack& pack, const GoalItem& quest) {
    pack.reported.insert(quest.Id());
    Track(Names::QUEST_DONE, pack, Describe(pack, quest));
}

void DailyRewardsAnalytics::TrackQuestClaimed(const Pack& pack, const GoalItem& quest) {
    Track(Names::QUEST_REWARD_CLAIMED, pack, Describe(pack, quest),
          {{"points_claimed", std::to_string(quest.GetGoalReward().amount)},
           {"points_total", std::to_string(pack.quests.Points().Count())}});
}

void DailyRewardsAnalytics::TrackChestClaimed(const Pack& pack, const QuestMilestoneClaimedSignal& chest) {
    std::vector<std::string> rewards;
    for (auto& reward : chest.rewards) rewards.push_back(fmt::format("{}_{}", reward.ConfigId(), reward.Amount));
    Track(Names::QUEST_CHEST_CLAIMED, pack, {{"name", std::to_string(chest.milestoneIndex + 1)}, {"type", pack.kind}},
          {{"points", std::to_string(chest.milestone)}, {"rewards_list", fmt::format("{}", fmt::join(rewards, ", "))}});
}

Json::Members DailyRewardsAnalytics::Describe(const Pack& pack, const GoalItem& quest) {
    return {{"name", quest.Info().type}, {"type", pack.kind}, {"quest_number", std::to_string(quest.Id())}};
}

void DailyRewardsAnalytics::Track(std::string_view event, const Pack& pack, Json::Members what,
                                  const Json::Members& more) {
    auto where =
        Json::Object({{"quest_pack_name", fmt::format("{}{}", pack.namePrefix, pack.quests.CurrentCycleIndex() + 1)}});
    for (auto& [name, value] : more) where.Set(name, value);
    analytics_.TrackEvent(event, pack.number, 0, Json::Object(std::move(what)).Write(), where.Write());
}

void DailyRewardsAnalytics::OnDayCounted(const DailyRewardManager& calendar) {
    if (calendar.CurrentDay() == 1) ++data_.dailyRewardPackNumber;
    if (!std::exchange(data_.isDailyRewardTracked, true))
        TrackDay(Names::DAILY_REWARD_AVAILABLE, calendar.CurrentReward());
}

void DailyRewardsAnalytics::TrackDay(std::string_view event, const DailyReward& day) {
    const auto reward = Json::Object({{"name", day.reward.ConfigId()},
                                      {"count", std::to_string(day.reward.Amount)},
                                      {"day_number", std::to_string(day.day)}});
    analytics_.TrackEvent(event, data_.dailyRewardPackNumber, 0, reward.Write(), "");
}

}  // namespace mapwright
