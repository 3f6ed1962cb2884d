#include "features/goals/GoalService.h"
#include "features/goals/ui/IGoalWindowController.h"
#include "features/guides/GuideInvoker.h"
#include "features/guides/Lesson.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/Hud.h"
#include "shell/ui/HudNames.h"

namespace mapwright {
namespace {

// Leads the player to the window of goals, and there to the reward of the first finished goal.
Flow<> GoalsGuide(Lesson& lesson, Hud& hud, Navigator& navigator) {
    auto windows = lesson.LockNavigationStep<IGoalWindowController>();
    const auto camera = lesson.LockCameraMove();
    const auto button = hud.SetButtonActive(HudRows::GOALS, HudRowState::Usable);

    if (!co_await lesson.Tap(std::string(HudRows::GOALS), {.hand = {.zRotation = 90, .isFlipped = true}})) co_return;
    windows = {};  // the reward may be a chest, which opens other windows
    const bool isOpen = co_await lesson.Top<IGoalWindowController>() != nullptr;
    co_await lesson.Tap("goal_finish_button", {.lock = {.hole = isOpen ? &navigator.CurrentScreen()->node : nullptr}});
}

bool IsGuideAllowed(GuideStatus& guides, GoalService& goals) {
    return guides.IsGuideComplete(X2_BOOST_GUIDE) && goals.Chain().IsAnyGoalCompleted();
}

}  // namespace

GuideInvoker GoalsGuideInvoker() {
    return {
        .name = GOALS_GUIDE,
        .invoker = "GoalsGuideInvoker",
        .title = "Goals",
        .triggers = [](GoalService& goals,
                       GuideStatus& guides) { return Triggers(goals.Chain().GoalChanged, guides.OnGuideCompleted); },
        .isGuideAllowed = IsGuideAllowed,
        .script = GoalsGuide};
}

}  // namespace mapwright
