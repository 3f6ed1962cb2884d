#pragma once
#include "features/events/leaderboard/Leaderboard.h"

namespace mapwright {

class IGpmService;
class LeaderboardAnalytics;
class OfflineInfoService;

// Advances the contestants: they earn minute by minute, and complete levels day by day. `now` is in Unix seconds.
class MainLeaderboardUpdater {
public:
    MainLeaderboardUpdater(Leaderboard& leaderboard, LeaderboardData& data, LeaderBoardMemberData& memberData,
                           const IGpmService& income, const OfflineInfoService& absence,
                           LeaderboardAnalytics* analytics)
        : leaderboard_(leaderboard),
          data_(data),
          memberData_(memberData),
          income_(income),
          absence_(absence),
          analytics_(analytics) {}

    void OnActivePhaseIntervalPassed(std::int64_t now);  // after each second of play
    void UpdateEnemyLevels(std::int64_t now);
    void UpdateOffline(std::int64_t now);  // catches up on everything that was missed

private:
    void NoteLongAbsence(std::int64_t now);
    void TakeBackFalseAbsence(std::int64_t now);
    void TryUpdateEnemyPoints(std::int64_t now, Amount gpm);
    void TryCompleteMilestone(std::int64_t now);
    void CompleteMilestone();

    Leaderboard& leaderboard_;
    LeaderboardData& data_;
    LeaderBoardMemberData& memberData_;
    const IGpmService& income_;
    const OfflineInfoService& absence_;
    LeaderboardAnalytics* analytics_;
};

}  // namespace mapwright
