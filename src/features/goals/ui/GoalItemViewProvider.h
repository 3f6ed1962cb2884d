#pragma once
#include "engine/nodes/Node.h"
#include "features/goals/GoalItem.h"

namespace mapwright {

class GoalFormatting;
class GuideStatus;
class HintPopupService;
class IntervalTickService;

// The row of one goal, in the layout `GoalRow` or one derived from it. It updates itself when the goal changes, and
// raises events for what the player taps.
class GoalItemViewProvider : public Component {
public:
    struct Data {
        bool isSkipEnabled = false;  // by its button, and by a tap anywhere on the row
        bool isDebugEnabled = false;
        bool isHintAllowedInGuides = false;
    };

    GoalItemViewProvider(Node& owner, const GoalFormatting& formatting, GuideStatus& guides, IntervalTickService& ticks,
                         HintPopupService& hints)
        : Component(owner), formatting_(formatting), guides_(guides), ticks_(ticks), hints_(hints) {}
    void Fields(RecordFields& field);

    bool keepsProgress = false;  // also when shown as finished

    void Show(GoalItem& goal, Data data);  // in place of the goal that it showed before
    GoalItem& Goal() const { return *goal_; }
    void SetCheckMarkActive(bool isActive);  // the finished look, in which nothing responds to taps

    Node& FinishButton() const { return node.Find("FinishButton"); }
    Vec2 FlyOrigin() const { return node.Find("RewardIcon").StageBounds().Center(); }

    Event<> FinishClicked, HintClicked, SkipClicked;

private:
    void UpdateVisuals();
    void Redraw();
    void UpdateHintButton();
    Refusal CheckHint() const;

    const GoalFormatting& formatting_;
    GuideStatus& guides_;
    IntervalTickService& ticks_;
    HintPopupService& hints_;
    std::shared_ptr<GoalItem> goal_;
    Data data_;
    Amount describedTarget_ = 0;
    bool isFinished_ = false;
    Scope following_;
};

}  // namespace mapwright
