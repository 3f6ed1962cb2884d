#pragma once
#include "shell/overlays/QuestTaskUI.h"
#include "world/economy/GoalBuilding.h"

namespace mapwright {

// Bound by the feature that keeps the goals of a level.
class ILevelGoals {
public:
    virtual ~ILevelGoals() = default;
    virtual bool IsLevelDone() const = 0;  // called in each frame in which the rocket is visible
};

// The rocket's bubble: the bar of its current task, which pulses until the rocket has a line, a marker for each task,
// and an exclamation mark while the rocket needs the player.
class GoalWorldSpaceUI : public ILabelSource {
public:
    GoalWorldSpaceUI(LabelPainter& labels, Pictures& pictures, GoalBuilding* goal, const ILevelGoals* goals);

    // Whether the rocket needs a line, or the level is done and it can fly.
    bool IsGoalNotificatorVisible() const;
    static constexpr Vec2 exclamationPlace{54, 34};
    void AddLabels(LabelFrame& frame) override;

private:
    void DrawTask(LabelFrame& frame);
    void DrawGoalTaskStateUI(Painter& painter);
    void DrawGoalExclamationUI(Painter& painter);

    LabelPainter& labels_;
    const GoalBuilding* goal_;  // nullptr on a map without one
    const ILevelGoals* goals_;
    Picture exclamation_;
    KeptLabel<QuestTaskUI> taskUI_;
    KeptLabel<int> taskStates_;
    std::optional<double> pulseStart_;
    bool hasLeft_ = false;
    Connection launched_;
};

}  // namespace mapwright
