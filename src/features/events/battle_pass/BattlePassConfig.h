#pragma once
#include <map>
#include <optional>

#include "engine/data/Record.h"
#include "features/events/PassTable.h"

namespace mapwright {

class Files;
class Sieve;
struct KwoWrapperGameConfig;

struct BattlePassCycledRewardConfig {
    int neededProgress = 0;
    std::vector<RewardData> rewards;

    void Fields(RecordFields& field);
};

struct BattlePassRewardConfig {
    // For each stage, the total progress that completes it and the rewards of each lane, in the document's order.
    std::vector<std::pair<int, std::vector<std::vector<RewardData>>>> stageRewards;
    BattlePassCycledRewardConfig cycledReward;
    std::int64_t boostDuration = 0;
    std::vector<int> boostParams;  // the first is the multiplier

    void Sift(const Sieve& sieve);
    bool IsUsable() const;
    void Fields(RecordFields& field);
};

// The document `battlePassConfigJson`.
struct BattlePassConfig {
    std::map<std::string, BattlePassRewardConfig, std::less<>> rewards;  // by variant
    bool canBuyLanesSeparately = false;

    void Sift(const Sieve& sieve);
    bool IsUsable() const;
    void Fields(RecordFields& field);
};

struct BattlePassStageInfo {
    int stageIndex = 0;
    int stageProgress = 0;  // can exceed the needed progress; below 0 until the previous stage is complete
    int stageNeededProgress = 0;

    bool IsCompleted() const { return stageProgress >= stageNeededProgress; }
    int StageNumber() const { return stageIndex + 1; }
    int ProgressLeft() const { return stageNeededProgress - stageProgress; }
    bool operator==(const BattlePassStageInfo&) const = default;
};

// The reward that repeats after the last stage. Its index is the number of stages plus the repetitions already claimed.
struct CycledStageInfo {
    int stageIndex = 0, stageProgress = 0, stageNeededProgress = 0, readyToClaimCount = 0;

    BattlePassStageInfo Upcoming() const {
        return {stageIndex + readyToClaimCount, stageProgress, stageNeededProgress};
    }
    bool operator==(const CycledStageInfo&) const = default;
};

// The tuned values of the pass, read once per scene.
class BattlePassConfigProvider {
public:
    BattlePassConfigProvider(const KwoWrapperGameConfig& config, const Files& files);

    const PassTable& Table() const { return table_; }
    const BattlePassRewardConfig& RewardConfig() const { return rewardConfig_; }
    bool CanBuyLanesSeparately() const { return canBuyLanesSeparately_; }

    int CompletedStages(int progress) const;
    BattlePassStageInfo GetStageInfo(int stageIndex, int progress) const;
    CycledStageInfo GetCycledStageInfo(int progress, int takenCount) const;

private:
    int ThresholdOf(int stageIndex) const;

    BattlePassRewardConfig rewardConfig_{.cycledReward = {.neededProgress = 1}};
    PassTable table_;
    bool canBuyLanesSeparately_ = false;
};

}  // namespace mapwright
