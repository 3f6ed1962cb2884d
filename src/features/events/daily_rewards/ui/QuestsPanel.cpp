#include "features/events/daily_rewards/ui/QuestsPanel.h"

#include "features/events/daily_rewards/QuestsManager.h"
#include "features/events/daily_rewards/ui/DailyRewardsProgressBar.h"
#include "features/goals/ui/GoalList.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/UiExtensions.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void QuestsPanel::Show(QuestsManager& quests, Scope& scope) {
    node.Find<DailyRewardsProgressBar>("Points").Follow(quests, scope);
    SetupQuests(quests, scope);
    for (auto* change : {&quests.QuestsRestarted, &quests.QuestsTakenBack})
        scope.Add(change->Connect([this, &quests, &scope] { SetupQuests(quests, scope); }));
    scope.Add(guides_.OnGuideCompleted.Connect([this, &quests, &scope](std::string_view guide) {
        if (guide == DAILY_REWARDS_GUIDE) SetupQuests(quests, scope);
    }));
}

void QuestsPanel::SetupQuests(QuestsManager& quests, Scope& scope) {
    node.Find<Countdown>("Timer").SetEndTime(quests.ResetTime());
    node.Find<GoalList>("Content").Follow(quests.Quests(), scope, {.claimableFirst = true});
}

Flow<> QuestsPanel::ScrollOnTop() {
    auto* row = node.Find<GoalList>("Content").FirstCompletedGoalItemView();
    return ScrollToRow(Scroll(), row ? &row->node : nullptr, node.Find("FirstItemAnchor"));
}

GoalItemViewProvider* QuestsPanel::FirstCompletedOrDefaultQuestItemView() {
    auto& list = node.Find<GoalList>("Content");
    auto* completed = list.FirstCompletedGoalItemView();
    return completed ? completed : list.FirstGoalItemView();
}

ScrollView& QuestsPanel::Scroll() { return node.Find<ScrollView>("Quests"); }

}  // namespace mapwright
