#pragma once
#include <span>

#include "features/events/daily_rewards/DailyRewardsConfig.h"
#include "features/events/daily_rewards/DailyRewardsUserData.h"
#include "features/rewards/RewardService.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class TimeService;

// The login calendar. Each local day on which the game runs unlocks the next day of the calendar, however long the
// player was away, and an unlocked day waits until it is claimed. Once all days are claimed, the next calendar begins
// at midnight or when the main map is next loaded.
class DailyRewardManager {
public:
    DailyRewardManager(const DailyRewardsConfig& config, DailyRewardsData& data, const TimeService& time,
                       RewardService& rewards)
        : config_(config), data_(data), time_(time), rewards_(rewards) {}

    void Initialize();
    void OnMidnight();

    int CurrentCycleIndex() const { return data_.currentCycleIndex; }
    // At most the calendar's last day: the document may have a shorter calendar by now.
    int CurrentDay() const { return std::min(data_.currentDay, static_cast<int>(Days().size())); }
    int CycledDayIndex() const { return data_.cycledDayIndex; }
    const std::vector<DailyReward>& Days() const { return Calendar().dailyRewards; }
    const DailyReward* TopReward() const;  // nullptr if the calendar has none
    const DailyReward& CurrentReward() const;

    bool IsTaken(const DailyReward& day) const;
    bool IsReadyToCollect(const DailyReward& day) const { return day.day <= CurrentDay() && !IsTaken(day); }
    std::vector<DailyReward> ReadyToCollect() const;
    int ReadyToCollectRewardsCount() const;
    bool CanClaimReward() const { return ReadyToCollectRewardsCount() > 0; }

    // Claims all of these days or none.
    Refusal TryClaimReward(std::span<const DailyReward> days, Vec2 flyFrom);

    Event<> OnDailyRewardResetAlarmClockComplete;  // the day was counted
    Event<const DailyReward&> DailyRewardClaimed;

private:
    const DailyRewards& Calendar() const;
    void BeginNextCalendarAfterLastClaim();
    void CountDay();
    void ReachNextDay();

    const DailyRewardsConfig& config_;
    DailyRewardsData& data_;
    const TimeService& time_;
    RewardService& rewards_;
};

}  // namespace mapwright
