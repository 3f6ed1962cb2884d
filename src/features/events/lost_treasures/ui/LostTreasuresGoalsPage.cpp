#include "features/events/lost_treasures/ui/LostTreasuresGoalsPage.h"

#include "engine/widgets/ScrollView.h"
#include "features/events/lost_treasures/LostTreasuresGoalsService.h"
#include "features/events/lost_treasures/LtRuntimeVariables.h"
#include "features/goals/ui/GoalList.h"
#include "shell/ui/UiExtensions.h"

namespace mapwright {

void LostTreasuresGoalsPage::OnActivated() {
    Setup();
    node.ActiveScope().Add(goals_.GoalsRestarted.Connect([this] { Setup(); }));
    node.ActiveScope().Start(ScrollOnTop());
}

void LostTreasuresGoalsPage::Setup() {
    following_ = Scope();
    following_.EndWith(node.ActiveScope());
    if (auto* chain = goals_.Chain())
        node.Find<GoalList>("Content").Follow(*chain, following_,
                                              {.rows = {.isDebugEnabled = variables_.IsDebugEnabled}});
}

// Scrolls to the first stage that can be claimed, if there is one.
Flow<> LostTreasuresGoalsPage::ScrollOnTop() {
    auto* row = node.Find<GoalList>("Content").FirstCompletedGoalItemView();
    return ScrollToRow(node.Find<ScrollView>("Goals"), row ? &row->node : nullptr, node.Find("FirstItem"));
}

}  // namespace mapwright
