#include "features/goals/ui/GoalsBar.h"

#include "features/goals/GoalService.h"
#include "features/goals/ui/GoalFormatting.h"
#include "features/goals/ui/GoalRewardDrawer.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/wrapper/LocalizationManager.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

namespace Global = Constants::Localization::Global;

void GoalsBar::OnActivated() {
    auto& scope = node.ActiveScope();
    auto& chain = goals_.Chain();
    scope.Add(chain.GoalFinished.Connect([this] { Redraw(); }));
    scope.Add(localization_.LanguageChanged.Connect([this] { Redraw(); }));
    scope.Add(chain.GoalChanged.Connect([this, &chain](const GoalItem& goal) {
        if (&goal != chain.FirstGoal()) return;
        // Each stage has words and a reward of its own.
        goal.Stages() ? Redraw() : RedrawProgress(goal);
    }));
    Redraw();
}

void GoalsBar::Redraw() {
    if (goals_.AreAllGoalsCompleted()) return RedrawAsReadyForNextLevel();
    auto* goal = goals_.Chain().FirstGoal();
    if (!goal) return StopBounceAnimation();
    node.Find<Image>("GoalIcon").Set(formatting_.GetIconForGoal(*goal));
    node.Find<Text>("GoalDescription").Set(formatting_.FormatDescription(*goal));
    node.Find<GoalRewardDrawer>("Reward").DrawReward(goal->GetGoalReward());
    RedrawProgress(*goal);
}

void GoalsBar::RedrawProgress(const GoalItem& goal) {
    if (goal.IsClaimable()) return ShowAsWaiting(Global::GET_KEY);
    node.Find("CheckMark").SetActive(false);
    node.Find<RoundedProgressBar>("Progress")
        .SetProgress(goal.ShownProgress(), goal.Target(), ProgressText::Numbers, Fill::AtOnce);
    StopBounceAnimation();
}

void GoalsBar::RedrawAsReadyForNextLevel() {
    node.Find("Reward").SetActive(false);
    node.Find("GoalDescription").SetActive(false);
    node.Find("NextLevelButton").SetActive(true);
    node.Find<Image>("GoalIcon").Set("Assets/Pictures/Buildings/rocket.svg");
    ShowAsWaiting(Global::NEXT_LEVEL);
}

void GoalsBar::ShowAsWaiting(std::string_view key) {
    node.Find("CheckMark").SetActive(true);
    auto& bar = node.Find<RoundedProgressBar>("Progress");
    bar.SetProgress(1, 1, ProgressText::Keep, Fill::AtOnce);
    bar.SetText(Localized(key));
    if (scaleTween_) return;
    // Only the strip bounces: the HUD scales the row itself when it appears.
    auto& strip = node.Find("Strip");
    Tween::StopAllOf(strip);
    strip.place.scale = {1, 1};
    scaleTween_ = CreateBounceAnimation(strip, 1.1f);
}

void GoalsBar::StopBounceAnimation() {
    if (!scaleTween_) return;
    std::exchange(scaleTween_, std::nullopt)->Stop();
    auto& strip = node.Find("Strip");
    Animate(strip, strip.place.scale, {1, 1}, 0.4f);
}

}  // namespace mapwright
