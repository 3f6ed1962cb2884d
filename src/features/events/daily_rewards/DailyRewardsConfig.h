#pragma once
#include "engine/data/Record.h"
#include "services/core/resources/RewardData.h"
#include "world/levels/GoalInfo.h"

namespace mapwright {

class Files;
class Sieve;
struct KwoWrapperGameConfig;

// The daily or the weekly quests: packs that are played one after another, and the chests that their points open.
struct QuestsConfig {
    std::vector<std::pair<int, std::vector<RewardData>>> milestones;  // by points, in the document's order
    std::vector<std::vector<GoalInfo>> questInfos;                    // the packs
    std::int32_t cycleStartIndex = 0;                                 // the pack that follows the last one

    int LastMilestone() const;  // 0 if there is none
    void Sift(const Sieve& sieve);
    bool IsUsable() const;
};

struct DailyQuestsConfig : QuestsConfig {
    void Fields(RecordFields& field);
};
struct WeeklyQuestsConfig : QuestsConfig {
    void Fields(RecordFields& field);
};

// One day of a calendar. Days count from 1.
struct DailyReward {
    std::int32_t day = 0;
    RewardData reward;

    void Fields(RecordFields& field);
};

struct DailyRewards {
    std::vector<DailyReward> dailyRewards;
    std::int32_t topRewardIndex = 0;  // the day whose reward is shown above all others

    void Fields(RecordFields& field);
};

struct DailyRewardsConfig {
    std::vector<DailyRewards> dailyRewardsList;  // the calendars
    std::int32_t cycleStartIndex = 0;

    bool IsUsable() const;
    void Fields(RecordFields& field);
};

// The document `dailyRewardsConfigJson`.
struct DailyRewardsConfigProvider {
    bool isFeatureActive = false;
    DailyQuestsConfig dailyQuestsConfig;
    WeeklyQuestsConfig weeklyQuestsConfig;
    DailyRewardsConfig dailyRewardsConfig;

    static DailyRewardsConfigProvider Load(const KwoWrapperGameConfig& config, const Files& files);
    void Sift(const Sieve& sieve);
    bool IsUsable() const;  // always true if the feature is switched off
    void Fields(RecordFields& field);
};

// Returns the index that follows `index` in a list that continues at `cycleStart` after its last entry.
constexpr int NextInCycle(int index, std::ptrdiff_t count, int cycleStart) {
    return index + 1 < count ? index + 1 : cycleStart;
}

}  // namespace mapwright
