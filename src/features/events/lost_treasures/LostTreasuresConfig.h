#pragma once
#include <optional>

#include "features/events/lost_treasures/LostTreasuresUserData.h"

namespace mapwright {

class Files;
class Sieve;
struct KwoWrapperGameConfig;

// What each stone of a stage pays, in the order in which they are opened, whichever the player taps. Nothing stands for
// the top reward, which he has chosen before.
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

// The document `lostTreasuresExcavationAndResetPrices`, in pickaxes, by the number of stones that are open in the
// stage. The last one holds for all that follow.
struct LostTreasuresExcavationPrices {
    std::vector<Amount> excavationOpenPrices, excavationResetPrices;

    Amount GetCurrentPrice(int openStones) const;
    Amount GetCurrentResetPrice(int openStones) const;
    bool IsUsable() const;
    void Fields(RecordFields& field);
};

// The document `lostTreasuresMilestoneConfig`.
struct LostTreasuresMilestoneConfig {
    std::vector<LostTreasuresMilestone> milestones;  // by rising pickaxeCount

    void Sift(const Sieve& sieve);
    bool IsUsable() const;
    void Fields(RecordFields& field) { field("milestones", milestones); }
};

// The event as it is tuned, read once for a scene. A document of no use gives way to the one that was shipped.
class LostTreasuresConfigProvider {
public:
    LostTreasuresConfigProvider(const KwoWrapperGameConfig& config, const Files& files);
    static LostTreasuresExcavationConfig ReadExcavation(const KwoWrapperGameConfig& config, const Files& files);

    // The pass after that one; after the last they go round.
    int PassAfter(int previousPassIndex) const;
    // Whether even the shipped documents are of use.
    bool IsUsable() const;

    const LostTreasuresExcavationConfig excavation;
    const LostTreasuresExcavationPrices prices;
    const LostTreasuresMilestoneConfig milestones;

private:
    const KwoWrapperGameConfig& config_;
};

}  // namespace mapwright
