#pragma once
#include "features/events/leaderboard/LeaderboardConfig.h"
#include "features/events/leaderboard/LeaderboardData.h"

namespace mapwright {

class LeaderboardSettings;

// Ranks the player among contestants who don't really play: they earn a part of the player's own income, finish levels
// day by day, and reveal what they have in random portions, so that the table always moves a little.
//
// The members are kept in the owner's record. Ranks are as of the last `SortMembersCache`, which every function here
// that changes points calls at its end. Among equals, the member who was created first leads.
class Leaderboard {
public:
    Leaderboard(LeaderBoardMemberData& data, LeaderboardSettings& settings) : data_(data), settings_(settings) {}

    // Replaces the leaderboard's tuning and keeps its members.
    void Construct(LeaderboardConfig config);
    void Reset();  // all contestants are new, and nobody has points
    const LeaderboardConfig& Config() const { return config_; }

    // --- The table

    bool HasMembers() const { return !ranked_.empty(); }
    int Count() const { return static_cast<int>(ranked_.size()); }
    const LeaderboardMember& GetMemberByRank(int rank) const { return data_.members.at(ranked_.at(rank - 1)); }
    int GetMyRank() const { return myRank_; }  // 0 without members
    const LeaderboardMember& GetMyMember() const { return GetMemberByRank(myRank_); }
    void SortMembersCache();

    // --- The player

    void AddPlayerCoins(Amount coins);
    void AddPlayerCompleteLevels();  // they count in the player's points from the next `SettlePlayerLevels`
    void SettlePlayerLevels();
    void SetDebugCollectedCoins(Amount coins);

    // --- The contestants

    void SetDifficultyDecrease(float percent) { difficultyDecreasePercent_ = percent; }
    float MinimalCoefficient(const LeaderboardMember& member) const;
    float EffectiveCoefficient(const LeaderboardMember& member) const;

    void AddCollectedCoinsToEnemies(Amount gpm);  // into their reserves
    void UpdateRandomEnemyCoins(int passes);      // in each pass, about ten of them reveal a part of their reserve
    void UpdateEnemyCompletedLevel(float milestoneProgress);
    void CompleteMilestone();  // the day's levels are finished, and all reserves are revealed
    void SettleAll();          // after the last day: counts all levels and reserves

private:
    LeaderboardMember CreateEnemy(const std::string& difficulty);
    std::string GetUniqueId() const;
    LeaderboardMember& Player();

    LeaderBoardMemberData& data_;
    LeaderboardSettings& settings_;
    LeaderboardConfig config_;
    float difficultyDecreasePercent_ = 0;
    std::vector<std::size_t> ranked_;  // places in the members' list
    int myRank_ = 0;
};

}  // namespace mapwright
