#pragma once
#include "world/levels/GoalInfo.h"

namespace mapwright {

class Files;
class PriceIncrementDataLayer;
struct KwoWrapperGameConfig;
struct LevelData;

// Upper limits for the reward of a level's goal, before it grows with the player's levels. 0 means no limit.
struct LevelGoalRewardSettingsConfig {
    std::int32_t maxCrystalAmount = 0, maxStarAmount = 0, maxCoinAmount = 0;

    void Fields(auto& field) {
        field("maxCrystalAmount", maxCrystalAmount);
        field("maxStarAmount", maxStarAmount);
        field("maxCoinAmount", maxCoinAmount);
    }
};

// The goals of the current level: from `levelGoalsJson` if that names the level, otherwise from the level's own file.
class GoalInfoProvider {
public:
    GoalInfoProvider(const LevelData& level, const KwoWrapperGameConfig& config, const Files& files,
                     const PriceIncrementDataLayer& increments);

    // False if the list couldn't be read. Unlike with an empty list, it is then unknown what is left to do.
    bool IsLoaded() const { return isLoaded_; }
    bool IsEpicChest() const { return list_.isEpicChest; }

    // In the order of the list, but with the rocket's goals last.
    const std::vector<GoalInfo>& CurrentLevelGoals() const { return list_.goalInfos; }
    std::span<const GoalInfo> CurrentLevelRocketGoals() const;
    std::vector<PriceAward> RocketTasks() const;

    // While trains are switched off, the rocket doesn't ask for goods that only trains can bring. Saved task numbers
    // still count the tasks that are left out.
    bool LacksRocketGoals() const { return std::ranges::count(isRocketGoalListed_, false) > 0; }
    int ToListedRocketTask(int saved) const;
    int ToSavedRocketTask(int listed, int savedBefore) const;  // stops at a task that is left out

    // Returns the goals as the player gets them: rewards are capped first, then all coins grow with the player's
    // levels.
    std::vector<GoalInfo> ScaledGoals() const;

private:
    void ClampGoalReward(GoalReward& reward) const;

    const PriceIncrementDataLayer& increments_;
    LevelGoalRewardSettingsConfig caps_;
    LevelGoalInfo list_;
    std::vector<bool> isRocketGoalListed_;
    bool isLoaded_ = false;
};

}  // namespace mapwright
