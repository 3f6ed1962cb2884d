#include "features/capture/goals/ui/CtGoalWindow.h"

#include "engine/device/Haptics.h"
#include "features/goals/GoalService.h"
#include "features/goals/ui/GoalList.h"
#include "features/rewards/ui/WindowTaps.h"

namespace mapwright {

void CtGoalWindow::OnCreate() { CloseOnBackground(*this); }

// The rows start afresh each time a window that covered this one has closed.
void CtGoalWindow::OnFocus() {
    auto& chain = goals_.Chain();
    node.Find<GoalList>("Goals/Content")
        .Follow(chain, shown, {.rows = {.isHintAllowedInGuides = true}, .newRows = GoalList::NewRows::ShowAtOnce});
    focused.Add(chain.GoalFinished.Connect([this] { haptics_.Play(HapticPreset::LightImpact); }));
}

}  // namespace mapwright
