#include "features/events/secrets_of_the_sea/ui/SecretsOfTheSeaGoalWindow.h"

#include "engine/device/Haptics.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaRuntimeVariables.h"
#include "features/goals/ui/GoalFormatting.h"
#include "features/goals/ui/GoalHintRunner.h"
#include "features/rewards/RewardService.h"
#include "shell/ui/GreyButton.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void SecretsOfTheSeaGoalWindow::OnShow() {
    auto* active = services_.event.ActiveGoal(data_.id);
    goal_ = active ? active->shared_from_this() : nullptr;
    FillList(node.Find("Reward"), services_.event.GetRewardForMission(data_.id, data_.cachedGpm),
             [this](Node& cell, const RewardData& reward) {
                 cell.Get<RewardCell>().Set(services_.rewards.GetInfo(reward));
             });
    if (!goal_) return;
    node.Find<Text>("Description").Set(services_.formatting.FormatDescription(*goal_));
    node.Find<Image>("Icon").Set(services_.formatting.GetIconForGoal(*goal_));
}

void SecretsOfTheSeaGoalWindow::OnFocus() {
    if (!goal_) return;
    focused.Add(node.Find<Button>("Claim").Clicked.Connect([this] { OnClaimClicked(); }));
    focused.Add(node.Find<Button>("Go").Clicked.Connect([this] { OnGoClicked(); }));
    focused.Add(
        AnswerWhileGrey(node.Find<Button>("Go"), services_.answers, [this] { return goal_->CheckHint().reason; }));
    focused.Add(node.Find<Button>("Cheat").Clicked.Connect([this] {
        if (!goal_->IsCompleted()) goal_->ForceAddProgress();
    }));
    // The map keeps running behind the window, so the place that a hint leads to may appear or disappear.
    focused.Add(goal_->Changed.Connect([this] { UpdateVisuals(); }));
    focused.Add(services_.ticks.SecondTicks([this] { UpdateVisuals(); }));
    UpdateVisuals();
    services_.event.TrackScreenOpen(Row().id);
}

void SecretsOfTheSeaGoalWindow::UpdateVisuals() {
    node.Find("Claim").SetActive(goal_->IsCompleted());
    node.Find("Go").SetActive(!goal_->IsCompleted());
    node.Find("Go").interactable = goal_->IsHintAvailable();
    node.Find("Cheat").SetActive(services_.variables.IsGoalCheatEnabled);
    node.Find<RoundedProgressBar>("Progress").SetProgress(goal_->ShownProgress(), goal_->Target());
}

void SecretsOfTheSeaGoalWindow::OnClaimClicked() {
    const auto claim = node.Find("Claim").StagePoint();
    if (services_.event.TryClaimGoal(data_.id, {data_.cachedGpm, claim}, Row().id).IsRefused()) return;
    Close();
    services_.haptics.Play(HapticPreset::Success);
}

void SecretsOfTheSeaGoalWindow::OnGoClicked() {
    services_.navigator.CloseAll();
    services_.hints.ShowHint(*goal_);
}

}  // namespace mapwright
