#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaGoalWindow.h"

#include "engine/device/Haptics.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaRuntimeVariables.h"
#include "features/goals/ui/GoalFormatting.h"
#include "features/goals/ui/GoalHintRunner.h"
#include "features/rewards/RewardService.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

SecretsOfTheSeaGoalWindow::SecretsOfTheSeaGoalWindow(Node& view, SecretsOfTheSeaEvent& event,
                                                     const GoalFormatting& formatting, const RewardService& rewards,
                                                     GoalHintRunner& hints, Navigator& navigator,
                                                     IntervalTickService& ticks, Haptics& haptics,
                                                     const SecretsOfTheSeaRuntimeVariables& variables)
    : Window(view),
      event_(event),
      formatting_(formatting),
      rewards_(rewards),
      hints_(hints),
      navigator_(navigator),
      ticks_(ticks),
      haptics_(haptics),
      variables_(variables) {}

void SecretsOfTheSeaGoalWindow::OnShow() {
    auto* active = event_.ActiveGoal(data_.id);
    goal_ = active ? active->shared_from_this() : nullptr;
    FillList(node.Find("Reward"), event_.GetRewardForMission(data_.id, data_.cachedGpm),
             [this](Node& cell, const RewardData& reward) { cell.Get<RewardCell>().Set(rewards_.GetInfo(reward)); });
    if (!goal_) return;
    node.Find<Text>("Description").Set(formatting_.FormatDescription(*goal_));
    node.Find<Image>("Icon").Set(formatting_.GetIconForGoal(*goal_));
}

void SecretsOfTheSeaGoalWindow::OnFocus() {
    if (!goal_) return;
    focused.Add(node.Find<Button>("Claim").Clicked.Connect([this] { OnClaimClicked(); }));
    focused.Add(node.Find<Button>("Go").Clicked.Connect([this] { OnGoClicked(); }));
    focused.Add(node.Find<Button>("Cheat").Clicked.Connect([this] {
        if (!goal_->IsCompleted()) goal_->ForceAddProgress();
    }));
    // The map goes on behind the window, and may bring or take the place that a hint leads to.
    focused.Add(goal_->Changed.Connect([this] { UpdateVisuals(); }));
    focused.Add(ticks_.SecondTicks([this] { UpdateVisuals(); }));
    UpdateVisuals();
    event_.TrackScreenOpen(Row().id);
}

void SecretsOfTheSeaGoalWindow::UpdateVisuals() {
    node.Find("Claim").SetActive(goal_->IsCompleted());
    node.Find("Go").SetActive(!goal_->IsCompleted());
    node.Find("Go").interactable = goal_->IsHintAvailable();
    node.Find("Cheat").SetActive(variables_.IsGoalCheatEnabled);
    node.Find<RoundedProgressBar>("Progress").SetProgress(goal_->ShownProgress(), goal_->Target());
}

void SecretsOfTheSeaGoalWindow::OnClaimClicked() {
    if (event_.TryClaimGoal(data_.id, {data_.cachedGpm, node.Find("Claim").StagePoint()}, Row().id).IsRefused()) return;
    Close();
    haptics_.Play(HapticPreset::Success);
}

void SecretsOfTheSeaGoalWindow::OnGoClicked() {
    navigator_.CloseAll();
    hints_.ShowHint(*goal_);
}

}  // namespace mapwright
