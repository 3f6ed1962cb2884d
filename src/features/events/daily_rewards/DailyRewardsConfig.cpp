#include "features/events/daily_rewards/DailyRewardsConfig.h"

#include "features/events/ForgottenRewards.h"
#include "services/wrapper/ReadTunedOrShipped.h"

namespace mapwright {
namespace {

bool IsIndexOf(std::int32_t index, const auto& list) { return index >= 0 && index < std::ssize(list); }

// Days are looked up by their place, so they have to be numbered from 1 without a gap.
bool IsCalendar(const DailyRewards& calendar) {
    std::int32_t day = 0;
    return !calendar.dailyRewards.empty() && std::ranges::all_of(calendar.dailyRewards, [&](const DailyReward& entry) {
        return entry.day == ++day && IsBelievableReward(entry.reward);
    });
}

}  // namespace

int QuestsConfig::LastMilestone() const {
    int last = 0;
    for (auto& [points, rewards] : milestones) last = std::max(last, points);
    return last;
}

void QuestsConfig::Sift(const Sieve& sieve) {
    for (auto& [points, rewards] : milestones) sieve.Keep("milestones", rewards, IsBelievableReward);
    // Chests without rewards and quests without points would be claimed for nothing, so they stay hidden until the
    // document has them again.
    sieve.Keep("milestones", milestones, [](auto& milestone) { return !milestone.second.empty(); });
    for (auto& pack : questInfos) sieve.Keep("quests", pack, [](auto& quest) { return quest.reward.IsPayable(); });
}

bool QuestsConfig::IsUsable() const {
    return IsIndexOf(cycleStartIndex, questInfos) &&
           std::ranges::all_of(milestones, [](auto& milestone) { return milestone.first > 0; });
}

void DailyQuestsConfig::Fields(RecordFields& field) {
    field("milestones", milestones, MapForm::Object);
    field("cycleStartIndex", cycleStartIndex);
    field("dailyQuestsData", questInfos);
}

void WeeklyQuestsConfig::Fields(RecordFields& field) {
    field("milestones", milestones, MapForm::Object);
    field("cycleStartIndex", cycleStartIndex);
    field("weeklyQuestsData", questInfos);
}

void DailyReward::Fields(RecordFields& field) {
    field("day", day);
    field("reward", reward);
}

void DailyRewards::Fields(RecordFields& field) {
    field("dailyRewards", dailyRewards);
    field("topRewardIndex", topRewardIndex);
}

bool DailyRewardsConfig::IsUsable() const { return IsIndexOf(cycleStartIndex, dailyRewardsList); }

void DailyRewardsConfig::Fields(RecordFields& field) {
    field("dailyRewardsList", dailyRewardsList);
    field("cycleStartIndex", cycleStartIndex);
}

// Every day of a calendar needs its reward, so a reward that can't be granted rules out its whole calendar. Another one
// takes its place: the player's calendar is saved as a place in the list, so none may move up.
void DailyRewardsConfigProvider::Sift(const Sieve& sieve) {
    if (!isFeatureActive) return;
    dailyQuestsConfig.Sift(sieve);
    weeklyQuestsConfig.Sift(sieve);
    auto& calendars = dailyRewardsConfig.dailyRewardsList;
    const auto count = calendars.size();
    sieve.Replace("dailyRewardsList", calendars, IsCalendar, IsCalendar);
    // If too few are left to reach cycleStartIndex, the whole document is refused instead.
    if (dailyRewardsConfig.IsUsable()) calendars.resize(count, calendars.back());
}

bool DailyRewardsConfigProvider::IsUsable() const {
    return !isFeatureActive ||
           (dailyQuestsConfig.IsUsable() && weeklyQuestsConfig.IsUsable() && dailyRewardsConfig.IsUsable());
}

void DailyRewardsConfigProvider::Fields(RecordFields& field) {
    field("IsFeatureActive", isFeatureActive);
    field("DailyQuestsConfig", dailyQuestsConfig);
    field("WeeklyQuestsConfig", weeklyQuestsConfig);
    field("DailyRewardsConfig", dailyRewardsConfig);
}

DailyRewardsConfigProvider DailyRewardsConfigProvider::Load(const KwoWrapperGameConfig& config, const Files& files) {
    return ReadTunedOrShipped<DailyRewardsConfigProvider>(config, files, "dailyRewardsConfigJson",
                                                          &DailyRewardsConfigProvider::IsUsable);
}

}  // namespace mapwright
