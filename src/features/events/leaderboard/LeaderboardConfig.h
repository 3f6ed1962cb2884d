#pragma once
#include <map>

#include "engine/data/Record.h"
#include "services/core/resources/RewardData.h"

namespace mapwright {

class Sieve;

// The ranges from which the contestants of one difficulty get their random values.
struct LeaderboardEnemyConfig {
    float minCompleteLevel = 0, maxCompleteLevel = 0;  // levels a day
    float startPointsMin = 0, startPointsMax = 0;      // the reserve of a new contestant
    float minPersonalCoefficient = 0, maxPersonalCoefficient = 0;
    float minimalCoefficientValue = 0;  // the lower limit, however much the player is helped

    void Fields(RecordFields& field);
};

// The settings of one leaderboard. Times are in seconds.
struct LeaderboardConfig {
    struct PlaceReward : RewardData {
        void Fields(RecordFields& field);
    };

    std::int64_t enemyPointUpdateFrequency = 0;
    std::int64_t enemyLevelUpdateFrequency = 0;
    Amount spareEnemyGpm = 0;  // the income assumed after an absence of at least `timeSpareEnemyGpm`
    std::int64_t timeSpareEnemyGpm = 0;
    std::vector<std::pair<std::string, int>> enemyGroup;  // how many contestants of each difficulty, in this order
    std::map<std::string, LeaderboardEnemyConfig, std::less<>> enemyConfig;
    bool areCoefficientsUpdatedOnMilestone = false;
    float iapCoefficientDecreasePercent = 0, adsCoefficientDecreasePercent = 0;  // for each purchase and ad
    std::vector<std::vector<PlaceReward>> placeReward;                           // the first place comes first

    std::vector<RewardData> GetRewardForRankOrDefault(int rank) const;
    bool IsUsable() const;
    void Fields(RecordFields& field);
};

// The document `leaderboardJson`: the leaderboards that follow one another, one for each period.
struct LeaderboardConfigSettings {
    int cycleStartNumber = 1;  // the entry that follows the last one, counted from 1
    std::vector<LeaderboardConfig> settings;

    // Returns the entry at this index, or the nearest one. The document must be usable.
    const LeaderboardConfig& Parse(int settingIndex) const;
    // Returns the index itself, or the index to continue with if it lies beyond the last entry.
    int CycleSettingIndex(int settingIndex) const;
    void Sift(const Sieve& sieve);
    bool IsUsable() const;
    void Fields(RecordFields& field);
};

}  // namespace mapwright
