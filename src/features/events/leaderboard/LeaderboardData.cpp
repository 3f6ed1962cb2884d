#include "features/events/leaderboard/LeaderboardData.h"

#include "features/events/EventSchedule.h"

namespace mapwright {
namespace {

constexpr Limits completable{0, 1'000'000};

}  // namespace

void LeaderBoardRewardData::Fields(RecordFields& field) {
    field("id", id, countable);
    field("rank", rank, countable);
    field("points", points, notNegative);
}

void LeaderboardData::ClearDailyData() {
    dailyActiveTime = 0;
    dailyCompletedLevels = 0;
    dailyCoins = 0;
}

void LeaderboardData::ClearOneLeaderboardData() {
    ClearDailyData();
    totalActiveTime = 0;
    currentDay = 0;
    iapCount = 0;
    adsCount = 0;
    isPaid = false;
}

void LeaderboardData::Fields(RecordFields& field) {
    field("leaderBoardId", leaderBoardId, countable);
    field("settingId", settingId, Limits{-1, countable.most});
    field("rewardData", rewardData);
    field("hasClickedGoButton", hasClickedGoButton);
    field("dailyActiveTime", dailyActiveTime, eventSeconds);
    field("dailyCompletedLevels", dailyCompletedLevels, countable);
    field("dailyCoins", dailyCoins, notNegative);
    field("totalActiveTime", totalActiveTime, eventSeconds);
    field("currentDay", currentDay, countable);
    field("iapCount", iapCount, countable);
    field("adsCount", adsCount, countable);
    field("isPaid", isPaid);
}

void LeaderboardMember::SettleCompletedLevels() { runtimeCompletedLevels = RoundDown<int>(completedLevels); }

void LeaderboardMember::AddCollectedCoinsFromCache(Amount coins) {
    coins = std::clamp<Amount>(coins, 0, collectedCoinsCache);
    collectedCoinsCache -= coins;
    collectedCoins = AddSaturated(collectedCoins, coins);
}

void LeaderboardMember::Fields(RecordFields& field) {
    field.LeaveOut(runtimeCompletedLevels);
    field("completedLevels", completedLevels, completable);
    field("collectedCoins", collectedCoins, notNegative);
    field("nextCompletedLevelTarget", nextCompletedLevelTarget, completable);
    field("personalCoefficient", personalCoefficient, Limits{-1000, 1000});
    field("collectedCoinsCache", collectedCoinsCache, notNegative);
    field("avatarId", avatarId);
    field("name", name);
    field("id", id);
    field("difficulty_type", difficultyType);
}

void LeaderboardStandings::Fields(RecordFields& field) {
    field("members", members);
    field("nextPointUpdateTime", nextPointUpdateTime, eventSeconds);
    field("nextMilestoneEndTime", nextMilestoneEndTime, eventSeconds);
}

void LeaderBoardMemberData::Fields(RecordFields& field) {
    LeaderboardStandings::Fields(field);
    field("beforeAbsence", beforeAbsence);
}

}  // namespace mapwright
