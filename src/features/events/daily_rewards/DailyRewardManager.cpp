#include "features/events/daily_rewards/DailyRewardManager.h"

#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/core/session/TimeService.h"
#include "services/query/Query.h"

namespace mapwright {

void DailyRewardManager::Initialize() {
    BeginNextCalendarAfterLastClaim();
    CountDay();
    OnDailyRewardResetAlarmClockComplete.Raise();
}

void DailyRewardManager::OnMidnight() {
    BeginNextCalendarAfterLastClaim();
    CountDay();
    OnDailyRewardResetAlarmClockComplete.Raise();
}

// After travelling west it can be yesterday again, which doesn't count as a new day.
void DailyRewardManager::CountDay() {
    const auto today = time_.GetLocalDay();
    if (data_.dayTime < today) ReachNextDay();
    if (data_.dayTime < today || data_.dayTime > today + daysBetweenTimeZones) data_.dayTime = today;
}

void DailyRewardManager::BeginNextCalendarAfterLastClaim() {
    const auto calendars = std::ssize(config_.dailyRewardsList);
    if (data_.claimedIds.size() < Days().size()) return;
    data_ = {.currentDay = 0,
             .cycledDayIndex = data_.cycledDayIndex + static_cast<int>(data_.claimedIds.size()),
             .currentCycleIndex = NextInCycle(data_.currentCycleIndex, calendars, config_.cycleStartIndex),
             .dayTime = data_.dayTime};
}

void DailyRewardManager::ReachNextDay() {
    if (data_.currentDay < std::ssize(Days())) ++data_.currentDay;
}

// If the document no longer has the running calendar, another one takes its place.
const DailyRewards& DailyRewardManager::Calendar() const {
    auto& calendars = config_.dailyRewardsList;
    return calendars[static_cast<std::size_t>(data_.currentCycleIndex) % calendars.size()];
}

const DailyReward* DailyRewardManager::TopReward() const {
    return From(Days()).FirstOrDefault([top = Calendar().topRewardIndex](auto& day) { return day.day == top; });
}

const DailyReward& DailyRewardManager::CurrentReward() const {
    return Days().at(static_cast<std::size_t>(std::clamp<std::ptrdiff_t>(CurrentDay(), 1, std::ssize(Days())) - 1));
}

bool DailyRewardManager::IsTaken(const DailyReward& day) const {
    return std::ranges::count(data_.claimedIds, day.day) > 0;
}

std::vector<DailyReward> DailyRewardManager::ReadyToCollect() const {
    return From(Days()).Where([this](auto& day) { return IsReadyToCollect(day); }).ToVector();
}

int DailyRewardManager::ReadyToCollectRewardsCount() const {
    return static_cast<int>(std::ranges::count_if(Days(), [this](auto& day) { return IsReadyToCollect(day); }));
}

Refusal DailyRewardManager::TryClaimReward(std::span<const DailyReward> days, Vec2 flyFrom) {
    const bool areReady = std::ranges::all_of(days, [this](auto& day) { return IsReadyToCollect(day); });
    if (days.empty() || !areReady) return Refusal::NotAvailable;
    std::vector<RewardData> rewards;
    for (auto& day : days) {
        rewards.push_back(day.reward);
        data_.claimedIds.push_back(day.day);
        DailyRewardClaimed.Raise(day);
    }
    rewards_.AccrueReward(rewards, {.placement = std::string(Constants::Analytics::DailyRewards::DAILY_REWARD),
                                    .flyResourceStartPosition = flyFrom});
    return Refusal::None;
}

}  // namespace mapwright
