#pragma once
#include "world/levels/GoalInfo.h"

namespace mapwright {

class CtConfigProvider;
class Files;
class PriceIncrementDataLayer;
struct LevelData;

// The goals of the event's current level: from its document where that names the level, else from the level's own file.
class CtGoalInfoProvider {
public:
    CtGoalInfoProvider(const LevelData& level, const CtConfigProvider& config, const Files& files,
                       const PriceIncrementDataLayer& increments);

    // A list that couldn't be read is not an empty one: what is saved of it must wait for the next start.
    bool IsLoaded() const { return list_.has_value(); }
    std::vector<GoalInfo> ScaledGoals() const;  // goals that count coins ask for more of them with each level
    int CycleStartIndex() const;                // goals with a greater id come again and again

private:
    const PriceIncrementDataLayer& increments_;
    std::optional<CtLevelGoalInfo> list_;
};

}  // namespace mapwright
