#include "features/events/lost_treasures/ui/LostTreasuresGoalsPage.h"

#include "engine/widgets/ScrollView.h"
#include "features/events/lost_treasures/LostTreasuresGoalsService.h"
#include "features/goals/ui/GoalList.h"
#include "services/core/session/RuntimeVariables.h"

namespace mapwright {
namespace {

constexpr float scrollSpeed = 4000, scrollSeconds = 0.5f;

}  // namespace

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
                                              {.rows = {.isDebugEnabled = variables_.Lt.IsDebugEnabled}});
}

// To the first stage that can be claimed, if there is one.
Flow<> LostTreasuresGoalsPage::ScrollOnTop() {
    auto& scroll = node.Find<ScrollView>("Goals");
    if (auto* row = node.Find<GoalList>("Content").FirstCompletedGoalItemView())
        co_await scroll.ScrollToSpeedBased(row->node, node.Find("FirstItem"), scrollSpeed);
    else
        co_await scroll.ScrollTo(1, scrollSeconds);
}

}  // namespace mapwright
