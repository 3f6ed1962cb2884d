#pragma once
#include "features/goals/GoalService.h"

namespace mapwright {

class CtDataLayer;
class CtGoalInfoProvider;
struct LevelData;

// The goals of the event's level, four at a time. They never run out: after the last goal, those from a certain id on
// are repeated. A complete goal whose count drops again is no longer complete. While the list can't be read, there are
// no goals, and the record stays as it is.
class CtGoalService : public IGoalService {
public:
    static constexpr int MAX_ACTIVE_GOAL_COUNT = 4;

    CtGoalService(GoalChain::Services& services, const CtGoalInfoProvider& goals, const LevelData& level,
                  CtDataLayer& event);
    ~CtGoalService() override;

    void Initialize();

    GoalChain& Chain() override { return chain_; }
    int CompletedGoalsCount() const override;  // on this level, including repeated ones
    bool AreGoalsCycled() const override;
    bool IsGoalFunctionalityVisible() const override { return true; }

private:
    GoalChainPolicy Policy();
    std::optional<int> NextGoalId(std::optional<int> finishedId) const;
    void SaveGoals();

    const CtGoalInfoProvider& goals_;
    const LevelData& level_;
    CtDataLayer& event_;
    GoalChain chain_;
    bool isRunning_ = false;
    Scope listeners_;
};

}  // namespace mapwright
