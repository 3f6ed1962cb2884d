#include "features/events/leaderboard/MainLeaderboardUpdater.h"

#include "features/events/leaderboard/LeaderboardAnalytics.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/OfflineInfoService.h"
#include "world/economy/GpmService.h"

namespace mapwright {
namespace {

constexpr std::int64_t intervalsInRevealPass = 10;
constexpr std::int64_t longAbsence = secondsPerDay / 2;

}  // namespace

void MainLeaderboardUpdater::OnActivePhaseIntervalPassed(std::int64_t now) {
    ++data_.dailyActiveTime;
    ++data_.totalActiveTime;
    TryUpdateEnemyPoints(now, static_cast<Amount>(income_.Gpm()));
    TryCompleteMilestone(now);
}

void MainLeaderboardUpdater::UpdateOffline(std::int64_t now) {
    TakeBackFalseAbsence(now);
    NoteLongAbsence(now);
    const auto& config = leaderboard_.Config();
    const bool wasLong = absence_.TimeSinceOffline() >= config.timeSpareEnemyGpm;
    UpdateEnemyLevels(now);
    TryUpdateEnemyPoints(now, wasLong ? config.spareEnemyGpm : static_cast<Amount>(income_.GlobalGpm()));
    TryCompleteMilestone(now);
}

void MainLeaderboardUpdater::NoteLongAbsence(std::int64_t now) {
    if (now - memberData_.nextPointUpdateTime >= longAbsence) memberData_.beforeAbsence = memberData_;
}

// If the clock was ahead, puts the contestants back to where they were before. The player keeps what they have won
// since.
void MainLeaderboardUpdater::TakeBackFalseAbsence(std::int64_t now) {
    auto& before = memberData_.beforeAbsence;
    if (!before || now >= memberData_.nextPointUpdateTime || now < before->nextPointUpdateTime) return;
    data_.currentDay -=
        static_cast<int>((memberData_.nextMilestoneEndTime - before->nextMilestoneEndTime) / secondsPerDay);
    for (auto& member : before->members)
        if (member.id == LeaderBoardMemberData::PLAYER_ID) member = leaderboard_.GetMyMember();
    static_cast<LeaderboardStandings&>(memberData_) = *std::exchange(before, std::nullopt);
    leaderboard_.SortMembersCache();
}

// In single precision, Unix time advances in steps of two minutes.
void MainLeaderboardUpdater::UpdateEnemyLevels(std::int64_t now) {
    const auto end = static_cast<float>(memberData_.nextMilestoneEndTime);
    const auto begin = static_cast<float>(memberData_.nextMilestoneEndTime - secondsPerDay);
    leaderboard_.UpdateEnemyCompletedLevel(std::clamp((static_cast<float>(now) - begin) / (end - begin), 0.0f, 1.0f));
}

void MainLeaderboardUpdater::TryUpdateEnemyPoints(std::int64_t now, Amount gpm) {
    const auto frequency = leaderboard_.Config().enemyPointUpdateFrequency;
    if (frequency == 0) return;
    auto& next = memberData_.nextPointUpdateTime;
    const auto intervals = (now - next) / frequency;
    if (intervals < 0) next = now;  // the clock was set back: earn nothing, and continue from here
    if (intervals <= 0) return;
    leaderboard_.AddCollectedCoinsToEnemies(MultiplySaturated(intervals, gpm));
    leaderboard_.UpdateRandomEnemyCoins(static_cast<int>(std::max<std::int64_t>(intervals / intervalsInRevealPass, 1)));
    next += intervals * frequency;
}

void MainLeaderboardUpdater::TryCompleteMilestone(std::int64_t now) {
    while (now >= memberData_.nextMilestoneEndTime) CompleteMilestone();
}

void MainLeaderboardUpdater::CompleteMilestone() {
    leaderboard_.CompleteMilestone();
    ++data_.currentDay;
    if (analytics_)
        analytics_->TrackEventMilestone(
            {.id = data_.leaderBoardId,
             .day = data_.currentDay,
             .place = leaderboard_.GetMyRank(),
             .dailyCompletedLevels = data_.dailyCompletedLevels,
             .dailyEventPoints = MultiplySaturated(data_.dailyCoins, std::max(data_.dailyCompletedLevels, 1)),
             .dailyActiveTime = data_.dailyActiveTime,
             .difficulty = data_.settingId});
    data_.ClearDailyData();
    memberData_.nextMilestoneEndTime += secondsPerDay;
}

}  // namespace mapwright
