#include "features/goals/ui/GoalHintRunner.h"

#include "engine/base/LambdaDisposable.h"
#include "shell/ui/UiExtensions.h"
#include "world/connections/DragCamera.h"
#include "world/connections/MapUserInput.h"

namespace mapwright {

void GoalHintRunner::ShowHint(GoalItem& goal) {
    if (!goal.IsHintAvailable()) return;
    playing_ = Scope();
    playing_.EndWith(scene_);
    playing_.Start(Play(goal.shared_from_this()));
}

Flow<> GoalHintRunner::Play(std::shared_ptr<GoalItem> goal) {
    SetMapLocked(true);
    const LambdaDisposable release([this] { SetMapLocked(false); });
    auto& hint = goal->Kind().hint;
    if (hint.isCancelledByTouch)
        co_await Any(AwaitScreenTap(input_), hint.show(goal->Primary()));
    else
        co_await hint.show(goal->Primary());
}

void GoalHintRunner::SetMapLocked(bool isLocked) {
    const auto allowed = isLocked ? std::optional(MapUserInput::nowhere) : std::nullopt;
    mapInput_.SetAllowedInput(allowed, allowed);
    camera_.SetIsCameraLocked(isLocked);
}

}  // namespace mapwright
