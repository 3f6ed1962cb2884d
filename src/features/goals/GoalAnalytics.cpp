#include "features/goals/GoalAnalytics.h"

#include "features/goals/GoalsAnalyticsNames.h"
#include "services/core/catalogues/LevelsSettings.h"
#include "services/wrapper/AnalyticsManager.h"

namespace mapwright {

GoalAnalytics::GoalAnalytics(IGoalService& goals, const LevelData& level, AnalyticsManager& analytics)
    : chain_(goals.Chain()), level_(level), analytics_(analytics) {
    using namespace Constants::Analytics::Events;
    completed_ = goals.Chain().GoalCompleted.Connect(
        [this](const GoalItem& goal) { Track(GOAL_COMPLETED, goal.Primary().Data().completionTime, goal); });
    rewardTaken_ = goals.Chain().RewardTaken.Connect(
        [this](const GoalItem& goal) { Track(GOAL_REWARD_TAKEN, goal.Primary().Data().TimeAfterCompletion(), goal); });
}

void GoalAnalytics::Track(std::string_view event, int seconds, const GoalItem& goal) {
    analytics_.TrackEvent(event, seconds, chain_.GetGoalIndexById(goal.Id()), std::to_string(goal.Id()), level_.name);
}

}  // namespace mapwright
