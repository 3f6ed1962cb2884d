#pragma once
#include "world/levels/GoalInfo.h"

namespace mapwright {

class Sieve;

struct SecretsOfTheSeaRewardData {
    ResourceId Guid;
    float Amount = 0;  // for coins, in minutes of the player's income

    bool IsBelievable() const;
    void Fields(RecordFields& field);
    bool operator==(const SecretsOfTheSeaRewardData&) const = default;
};
using SecretsOfTheSeaRewards = std::vector<SecretsOfTheSeaRewardData>;

struct SecretsOfTheSeaRewardConfig {
    SecretsOfTheSeaRewards rewards;

    void Fields(RecordFields& field);
};

struct SecretsOfTheSeaMissionConfig {
    SecretsOfTheSeaRewards rewards;
    GoalInfo goalInfo;  // its own reward is ignored

    void Fields(RecordFields& field);
};

// The missions and rewards of one run.
struct SecretsOfTheSeaConfig {
    Amount minCoinReward = 0;  // the lowest income from which coin rewards are calculated
    float minHexReward = 0;    // the same limit, as a multiple of the next hex's price
    std::vector<SecretsOfTheSeaMissionConfig> missions;
    std::vector<SecretsOfTheSeaRewardConfig> rewards;  // of the chests
    SecretsOfTheSeaRewards finalRewards;

    void Sift(const Sieve& sieve);
    bool IsUsable() const;
    void Fields(RecordFields& field);
};

// The document `secretsOfTheSeaConfigJson`.
struct SecretsOfTheSeaConfigSettings {
    std::vector<SecretsOfTheSeaConfig> settings;
    int cycleStartNumber = 1;

    int IndexAfter(int configIndex) const;  // for the next run
    void Sift(const Sieve& sieve);
    bool IsUsable() const;
    void Fields(RecordFields& field);
};

}  // namespace mapwright
