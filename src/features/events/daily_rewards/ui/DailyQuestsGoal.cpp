#include "features/events/daily_rewards/ui/DailyQuestsGoal.h"

#include "features/events/daily_rewards/DailyRewardsFeature.h"
#include "features/events/daily_rewards/DailyRewardsTexts.h"
#include "features/events/daily_rewards/ui/DailyRewardsWindow.h"
#include "features/events/daily_rewards/ui/QuestsPanel.h"
#include "features/goals/GoalKind.h"
#include "features/goals/ui/GoalHintContext.h"
#include "features/goals/ui/GoalItemViewProvider.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/UiTexts.h"

namespace mapwright {
namespace {

constexpr float secondsToSeeWindow = 0.5f;

// Also works if the feature is switched on only after the goal has begun.
void CountDailyQuests(GoalCounter& goal, DailyRewardsFeature& feature) {
    goal.AddOneOn(feature.dailyQuestsManager.Quests().GoalFinished);
}

Refusal CheckQuests(GoalCounter&, RuntimeFeaturesComposer& features) {
    return features.IsFeatureActive<DailyRewardsFeature>() ? Refusal::None : Constants::Localization::HUD_OPENS_LATER;
}

// Leads the player from anywhere to the page of daily quests. Unless all quests are finished, it then points to a
// finished one, or to the first if none is. Closes all windows except the one with that page.
Flow<> ShowDailyQuest(GoalCounter&, GoalHintContext& hint, Navigator& navigator, Input& input,
                      DailyRewardsFeature& feature) {
    constexpr auto page = DailyRewardsPage::DailyQuests;
    if (!navigator.TryGetTopScreen<DailyRewardsWindow>()) navigator.CloseAll();
    co_await GoalHintContext::Pause();
    if (!navigator.TryGetTopScreen<DailyRewardsWindow>()) {
        navigator.CloseAll();
        co_await hint.Open<DailyRewardsWindow>(DailyRewardsOpening::AtCalendar);
        co_await Seconds(secondsToSeeWindow);
    }
    const auto window = navigator.TryGetControllerInHistory<DailyRewardsWindow>();
    if (!window) co_return;
    if (!window->IsPageShown(page)) {
        hint.TapHand(window->ButtonOf(page));
        co_await AwaitScreenDownAndUp(input);
        co_await GoalHintContext::Pause();
        if (!window->IsPageShown(page)) co_return;
    }
    if (feature.dailyQuestsManager.AreAllQuestsCompleted()) co_return;
    co_await GoalHintContext::Pause();
    auto* row = window->DailyQuestsPanel().FirstCompletedOrDefaultQuestItemView();
    if (row && row->node.Active()) hint.TapHand(row->FinishButton());
}

}  // namespace

void AddDailyQuestsGoalKind(Container& scene) {
    AddGoalKind(
        scene,
        {.id = GoalStrategy::COMPLETE_N_DAILY_QUESTS,
         .count = CountDailyQuests,
         .look = {.descriptionKey = Constants::Localization::GoalDescriptions::COMPLETE_N_DAILY_QUESTS,
                  .icon = "Assets/Pictures/Goals/daily_quests.svg"},
         .hint = {.show = ShowDailyQuest, .check = CheckQuests, .isCancelledByTouch = false, .keepsWindows = true}});
}

}  // namespace mapwright
