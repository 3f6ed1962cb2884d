#include "features/capture/goals/ui/CtGoalWindow.h"

#include "engine/device/Haptics.h"
#include "features/goals/GoalService.h"
#include "features/goals/ui/GoalList.h"
#include "features/rewards/ui/WindowTaps.h"

namespace mapwright {

void CtGoalWindow::OnCreate() { CloseOnBackground(*this); }

// Whatever lay over the window, its rows begin anew.
void CtGoalWindow::OnFocus() {
    auto& chain = goals_.Chain();
    node.Find<GoalList>("Goals/Content")
        .Follow(chain, shown, {.rows = {.isHintAllowedInGuides = true}, .newRows = GoalList::NewRows::ShowAtOnce});
    focused.Add(chain.GoalFinished.Connect([this] { haptics_.Play(HapticPreset::LightImpact); }));
}

}  // namespace mapwright
