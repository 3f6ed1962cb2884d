#pragma once
#include <algorithm>
#include <optional>
#include <ranges>
#include <string>
#include <vector>

#include "engine/data/Record.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

// A result that waits to be claimed.
struct LeaderBoardRewardData {
    int id = 0;  // of the leaderboard
    int rank = 0;
    Amount points = 0;

    void Fields(RecordFields& field);
};

// Which leaderboard the player is in, and what they have done in it.
struct LeaderboardData {
    int leaderBoardId = 0;  // counted from 1
    int settingId = -1;     // index into the document's `settings`; -1 before the first leaderboard
    std::optional<LeaderBoardRewardData> rewardData;
    bool hasClickedGoButton = false;
    std::int64_t dailyActiveTime = 0;  // seconds of play
    int dailyCompletedLevels = 0;
    Amount dailyCoins = 0;
    std::int64_t totalActiveTime = 0;
    int currentDay = 0;
    int iapCount = 0, adsCount = 0;
    bool isPaid = false;  // a wrong clock ended the leaderboard early, and its reward was paid then

    bool IsRewardAvailable() const { return rewardData.has_value(); }
    void ClearDailyData();
    void ClearOneLeaderboardData();
    void Fields(RecordFields& field);
};

struct LeaderboardMember {
    std::string id;
    std::string name, difficultyType;  // the player has neither
    int avatarId = 0;
    Amount collectedCoins = 0;
    Amount collectedCoinsCache = 0;  // earned, but not yet counted
    float completedLevels = 1;       // a contestant's change only at the end of each day
    float nextCompletedLevelTarget = 0;
    float personalCoefficient = 0;   // the part of the player's income that a contestant earns
    int runtimeCompletedLevels = 0;  // as shown and counted; not saved

    int CountedLevels() const { return std::max(runtimeCompletedLevels, 1); }
    Amount Points() const { return MultiplySaturated(collectedCoins, CountedLevels()); }
    Amount TotalCollectedCoins() const { return AddSaturated(collectedCoins, collectedCoinsCache); }

    void SettleCompletedLevels();
    void AddCollectedCoinsFromCache(Amount coins);
    void Fields(RecordFields& field);
};

// Everyone in a leaderboard, the player last, and the times of their next updates, in Unix seconds.
struct LeaderboardStandings {
    std::vector<LeaderboardMember> members;
    std::int64_t nextPointUpdateTime = 0;
    std::int64_t nextMilestoneEndTime = 0;  // when the current day ends

    void Fields(RecordFields& field);
};

struct LeaderBoardMemberData : LeaderboardStandings {
    static constexpr std::string_view PLAYER_ID = "LeaderboardPlayerId";

    std::optional<LeaderboardStandings> beforeAbsence;  // the standings before the last long absence

    // Returns everyone except the player.
    auto GetBotsData() {
        return members | std::views::filter([](auto& member) { return member.id != PLAYER_ID; });
    }
    void Fields(RecordFields& field);
};

}  // namespace mapwright
