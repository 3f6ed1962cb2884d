#include "features/goals/ui/GoalItemViewProvider.h"

#include "features/goals/ui/GoalFormatting.h"
#include "features/goals/ui/GoalRewardDrawer.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/GreyButton.h"
#include "shell/ui/StateView.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void GoalItemViewProvider::Fields(RecordFields& field) { field("keepsProgress", keepsProgress); }

void GoalItemViewProvider::Show(GoalItem& goal, Data data) {
    following_ = Scope();
    following_.EndWith(node.LifeScope());
    goal_ = goal.shared_from_this();
    data_ = data;
    UpdateVisuals();
    SetCheckMarkActive(false);
    node.Find<RoundedProgressBar>("Progress")
        .SetProgress(goal.ShownProgress(), goal.Target(), ProgressText::Keep, Fill::AtOnce);

    following_.Add(goal.Changed.Connect([this] { Redraw(); }));
    following_.Add(guides_.Changed.Connect([this] { UpdateHintButton(); }));
    // The map keeps running behind the window, so the place that a hint leads to may appear or vanish.
    following_.Add(ticks_.SecondTicks([this] { UpdateHintButton(); }));
    following_.Add(AnswerWhileGrey(node.Find<Button>("HintButton"), hints_, [this] { return CheckHint().reason; }));
    for (auto [button, event] : {std::pair{"FinishButton", &FinishClicked},
                                 {"HintButton", &HintClicked},
                                 {"SkipButton", &SkipClicked},
                                 {"BackgroundButton", &SkipClicked}})
        following_.Add(node.Find<Button>(button).Clicked.Connect([event] { event->Raise(); }));
}

void GoalItemViewProvider::SetCheckMarkActive(bool isActive) {
    isFinished_ = isActive;
    node.interactable = !isActive;
    node.Find("CheckMark").SetActive(isActive);
    node.Find("Progress").SetActive(!isActive || keepsProgress);
    Redraw();
}

// Draws the parts that don't change while the goal counts.
void GoalItemViewProvider::UpdateVisuals() {
    describedTarget_ = goal_->Target();
    node.Find<Text>("Description").Set(formatting_.FormatDescription(*goal_));
    const auto drawer = GoalFormatting::GetIconPrefabForGoal(*goal_);
    node.Find<StateView>("Icons").SetCurrent(drawer);
    auto& icons = node.Find(drawer);
    icons.Find<Image>("First").Set(formatting_.GetIconForGoal(*goal_));
    if (auto* second = icons.TryFind("Second")) second->Get<Image>().Set(formatting_.GetAdditiveIconForGoal(*goal_));
    node.Find("BackgroundButton").interactable = data_.isSkipEnabled;
    node.Find("DebugText").SetActive(data_.isDebugEnabled);
}

void GoalItemViewProvider::Redraw() {
    if (describedTarget_ != goal_->Target()) UpdateVisuals();
    node.Find<RoundedProgressBar>("Progress").SetProgress(goal_->ShownProgress(), goal_->Target());
    node.Find<GoalRewardDrawer>("Reward").DrawReward(goal_->GetGoalReward());
    const bool isUnderWay = !isFinished_ && !goal_->IsClaimable();
    FinishButton().SetActive(!isFinished_ && goal_->IsClaimable());
    node.Find("HintButton").SetActive(isUnderWay);
    node.Find("SkipButton").SetActive(isUnderWay && data_.isSkipEnabled);
    if (data_.isDebugEnabled && goal_->Stages()) node.Find<Text>("DebugText").Set(goal_->Stages()->DebugText());
    UpdateHintButton();
}

void GoalItemViewProvider::UpdateHintButton() {
    node.Find("HintButton").interactable = !goal_->IsCompleted() && CheckHint().IsDone();
}

Refusal GoalItemViewProvider::CheckHint() const {
    const bool isForLater = guides_.IsAnyGuideStarted() && !data_.isHintAllowedInGuides;
    return isForLater ? Constants::Localization::HUD_OPENS_LATER : goal_->CheckHint();
}

}  // namespace mapwright
