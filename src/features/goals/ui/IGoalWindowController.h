#pragma once

namespace mapwright {

class GoalItemViewProvider;

// The goals of whichever map is played: navigator.Show<IGoalWindowController>().
class IGoalWindowController {
public:
    virtual ~IGoalWindowController() = default;
    virtual GoalItemViewProvider* FirstCompletedGoalItemView() const = 0;  // nullptr while none can be claimed
};

}  // namespace mapwright
