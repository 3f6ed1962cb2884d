#pragma once
#include "world/levels/GoalInfo.h"

namespace mapwright {

class CtConfigProvider;
class Files;
class PriceIncrementDataLayer;
struct LevelData;

// The goals of the event's current level: from the event's document if it has them, otherwise from the level's file.
class CtGoalInfoProvider {
public:
    CtGoalInfoProvider(const LevelData& level, const CtConfigProvider& config, const Files& files,
                       const PriceIncrementDataLayer& increments);

    // False if the list couldn't be read. Unlike with an empty list, the record of the goals then has to stay as it is.
    bool IsLoaded() const { return list_.has_value(); }
    std::vector<GoalInfo> ScaledGoals() const;  // goals that count coins grow with progress in the main game
    int CycleStartIndex() const;                // goals with a greater id are repeated

private:
    const PriceIncrementDataLayer& increments_;
    std::optional<CtLevelGoalInfo> list_;
};

}  // namespace mapwright
