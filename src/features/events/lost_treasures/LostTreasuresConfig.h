#pragma once
#include <optional>

#include "features/events/lost_treasures/LostTreasuresUserData.h"

namespace mapwright {

class Files;
class Sieve;
struct KwoWrapperGameConfig;

// The rewards of a stage's stones, in the order in which the player gets them, whichever stone they tap. An empty entry
// stands for the top reward, which the player chooses beforehand.
struct ExcavationStage {
    static constexpr int mostStones = 10;  // the places on the board

    std::vector<std::optional<RewardData>> rewards;

    int StoneCount() const { return static_cast<int>(rewards.size()); }
    int TopRewardIndex() const;  // -1 for a stage without one
    void Fields(RecordFields& field);
};

struct ExcavationPass {
    std::vector<ExcavationStage> excavationStages;
    std::vector<RewardData> topRewards;  // to choose from

    void Sift(const Sieve& sieve);
    void Fields(RecordFields& field);
};

// The document `lostTreasuresExcavationConfigJson`. Each event plays one pass.
struct LostTreasuresExcavationConfig {
    std::vector<ExcavationPass> excavationPasses;

    void Sift(const Sieve& sieve);
    bool IsUsable() const { return !excavationPasses.empty(); }
    void Fields(RecordFields& field);
};

// The document `lostTreasuresExcavationAndResetPrices`: prices in pickaxes, by the number of stones that are open in
// the stage. The last price also holds for all further stones.
struct LostTreasuresExcavationPrices {
    std::vector<Amount> excavationOpenPrices, excavationResetPrices;

    Amount GetCurrentPrice(int openStones) const;
    Amount GetCurrentResetPrice(int openStones) const;
    bool IsUsable() const;
    void Fields(RecordFields& field);
};

// The document `lostTreasuresMilestoneConfig`.
struct LostTreasuresMilestoneConfig {
    std::vector<LostTreasuresMilestone> milestones;  // sorted by pickaxeCount

    void Sift(const Sieve& sieve);
    bool IsUsable() const;
    void Fields(RecordFields& field) { field("milestones", milestones); }
};

// The event's tuned values, read once per scene. If a document is unusable, the shipped one is used.
class LostTreasuresConfigProvider {
public:
    LostTreasuresConfigProvider(const KwoWrapperGameConfig& config, const Files& files);
    static LostTreasuresExcavationConfig ReadExcavation(const KwoWrapperGameConfig& config, const Files& files);

    // Returns the pass that follows the given one. After the last pass, they repeat from `lostTreasuresPassCycleIndex`.
    int PassAfter(int previousPassIndex) const;

    const LostTreasuresExcavationConfig excavation;
    const LostTreasuresExcavationPrices prices;
    const LostTreasuresMilestoneConfig milestones;

private:
    const KwoWrapperGameConfig& config_;
};

}  // namespace mapwright
