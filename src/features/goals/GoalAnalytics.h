#pragma once
#include "features/goals/GoalService.h"

namespace mapwright {

class AnalyticsManager;
struct LevelData;

// Reports how long each goal of the map took, and how long its reward waited to be claimed.
class GoalAnalytics {
public:
    GoalAnalytics(IGoalService& goals, const LevelData& level, AnalyticsManager& analytics);

private:
    void Track(std::string_view event, int seconds, const GoalItem& goal);

    const GoalChain& chain_;
    const LevelData& level_;
    AnalyticsManager& analytics_;
    Connection completed_, rewardTaken_;
};

}  // namespace mapwright
