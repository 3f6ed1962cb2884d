#include "features/goals/ui/GoalHintRunner.h"

#include "engine/base/LambdaDisposable.h"
#include "features/goals/ui/GoalHintContext.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/UiExtensions.h"
#include "world/connections/DragCamera.h"
#include "world/connections/MapUserInput.h"

namespace mapwright {
namespace {

constexpr float secondsToSeeResult = 1;

Flow<> AwaitLesson(GuideStatus& guides) { co_await guides.OnGuideStarted.Next(); }

}  // namespace

void GoalHintRunner::ShowHint(GoalItem& goal) {
    if (!goal.IsHintAvailable()) return;
    playing_ = Scope();
    playing_.EndWith(scene_);
    playing_.Start(TakeTurn(goal.shared_from_this()));
}

Flow<> GoalHintRunner::TakeTurn(std::shared_ptr<GoalItem> goal) {
    hasTurn_ = true;
    const LambdaDisposable leave([this] {
        hasTurn_ = false;
        context_.RemoveHand();
    });
    co_await Any(AwaitLesson(guides_), PlayUntilAnswered(*goal));
}

Flow<> GoalHintRunner::PlayUntilAnswered(GoalItem& goal) {
    co_await Play(goal);
    co_await AwaitScreenTap(input_);
    co_await Until([this] { return input_.FingerCount() == 0; });
    co_await Seconds(secondsToSeeResult);
}

Flow<> GoalHintRunner::Play(GoalItem& goal) {
    SetMapLocked(true);
    context_.BeginTurn();
    const LambdaDisposable release([this] {
        context_.EndTurn();
        SetMapLocked(false);
    });
    auto& hint = goal.Kind().hint;
    if (hint.isCancelledByTouch)
        co_await Any(AwaitScreenTap(input_), hint.show(goal.Primary()));
    else
        co_await hint.show(goal.Primary());
}

void GoalHintRunner::SetMapLocked(bool isLocked) {
    const auto allowed = isLocked ? std::optional(MapUserInput::nowhere) : std::nullopt;
    mapInput_.SetAllowedInput(allowed, allowed);
    camera_.SetIsCameraLocked(isLocked);
}

}  // namespace mapwright
