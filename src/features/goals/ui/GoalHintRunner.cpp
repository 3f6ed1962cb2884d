#include "features/goals/ui/GoalHintRunner.h"

#include "engine/base/LambdaDisposable.h"
#include "features/goals/ui/GoalHintContext.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/SecondTaps.h"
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
    playing_.EndWith(services_.scene);
    playing_.Start(TakeTurn(goal.shared_from_this()));
}

Flow<> GoalHintRunner::TakeTurn(std::shared_ptr<GoalItem> goal) {
    hasTurn_ = true;
    const LambdaDisposable leave([this] {
        hasTurn_ = false;
        services_.context.RemoveHand();
    });
    co_await Any(AwaitLesson(services_.guides), PlayUntilAnswered(*goal));
}

Flow<> GoalHintRunner::PlayUntilAnswered(GoalItem& goal) {
    co_await Play(goal);
    co_await AwaitTouch();
    co_await Until([this] { return services_.input.FingerCount() == 0; });
    co_await Seconds(secondsToSeeResult);
}

Flow<> GoalHintRunner::Play(GoalItem& goal) {
    SetMapLocked(true);
    services_.context.BeginTurn();
    const LambdaDisposable release([this] {
        services_.context.EndTurn();
        SetMapLocked(false);
    });
    auto& hint = goal.Kind().hint;
    if (hint.isCancelledByTouch)
        co_await Any(AwaitTouch(), hint.show(goal.Primary()));
    else
        co_await hint.show(goal.Primary());
}

// The second half of a double tap on "Go" doesn't end what the first has started.
Flow<> GoalHintRunner::AwaitTouch() {
    while (services_.secondTaps.IsHasty(co_await services_.input.FingerDown.Next())) {}
}

void GoalHintRunner::SetMapLocked(bool isLocked) {
    const auto allowed = isLocked ? std::optional(MapUserInput::nowhere) : std::nullopt;
    services_.mapInput.SetAllowedInput(allowed, allowed);
    services_.camera.SetIsCameraLocked(isLocked);
}

}  // namespace mapwright
