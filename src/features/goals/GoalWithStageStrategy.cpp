#include "features/goals/GoalWithStageStrategy.h"

#include <fmt/format.h>

namespace mapwright {

GoalWithStageStrategy::GoalWithStageStrategy(StageInfo info, std::optional<StageData> saved)
    : info_(std::move(info)), data_(saved.value_or(StageData{.id = std::string(GoalStrategy::GOAL_WITH_STAGE)})) {
    info_.rewards.resize(info_.targetValueN.size());  // a stage without a reward pays nothing
}

GoalReward GoalWithStageStrategy::GetGoalReward() const {
    return info_.rewards[static_cast<std::size_t>(CurrentStage())];
}

std::string GoalWithStageStrategy::DebugText() const {
    return fmt::format("Current stage {}/{}", data_.currentStage + 1, info_.MaxStage() + 1);
}

void GoalWithStageStrategy::UpdateStrategy(Amount currentProgress) {
    data_.currentProgress = currentProgress;
    data_.isCurrentStageCompleted = currentProgress >= TargetProgress();
}

void GoalWithStageStrategy::UpdateStageData() {
    if (!IsClaimable()) return;
    ++data_.currentStage;
    UpdateStrategy(data_.currentProgress);
}

}  // namespace mapwright
