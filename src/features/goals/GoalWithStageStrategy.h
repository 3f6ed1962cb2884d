#pragma once
#include "features/goals/GoalRecords.h"
#include "world/levels/GoalInfo.h"

namespace mapwright {

// Follows one count through successive targets, which the player claims one by one.
class GoalWithStageStrategy {
public:
    // There must be at least one stage.
    GoalWithStageStrategy(StageInfo info, std::optional<StageData> saved);

    const StageInfo& Info() const { return info_; }
    const StageData& Data() const { return data_; }
    int CurrentStage() const { return std::min(data_.currentStage, info_.MaxStage()); }  // from 0; stays at the last
    Amount TargetProgress() const { return info_.targetValueN[static_cast<std::size_t>(CurrentStage())]; }
    GoalReward GetGoalReward() const;
    bool IsCompleted() const { return data_.currentStage > info_.MaxStage(); }
    bool IsClaimable() const { return data_.isCurrentStageCompleted && !IsCompleted(); }
    std::string DebugText() const;

    void UpdateStrategy(Amount currentProgress);
    void UpdateStageData();  // claims the current stage, if it can be claimed

private:
    StageInfo info_;
    StageData data_;
};

}  // namespace mapwright
