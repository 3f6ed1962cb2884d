#include "features/windows/RocketLaunch.h"

#include "engine/device/Haptics.h"
#include "engine/flow/Loop.h"
#include "engine/flow/Tween.h"
#include "shell/ui/UiHierarchyProvider.h"
#include "world/connections/DragCamera.h"
#include "world/economy/GoalBuilding.h"

namespace mapwright {

Flow<> RocketLaunch::PlayLaunch() {
    if (!rocket_.Rocket()) co_return;
    auto& fade = interface_.fade;
    fade.alpha = 0;
    fade.SetActive(true);
    co_await StartFlyAnimation();
    co_await Animate(fade, fade.alpha, 1, 1);
}

// Takes the camera along to see the rocket go.
Flow<> RocketLaunch::StartFlyAnimation() {
    co_await Seconds(0.5f);
    camera_.MoveCameraToHexTween(rocket_.Rocket()->hex, 1);
    camera_.SetCameraSize(8.5f);
    camera_.SetMoveCamera(false);
    co_await Seconds(1);
    haptics_.Play(HapticPreset::Failure);
    rocket_.Launched.Raise();
    for (int i = 0; i < 10; ++i) {
        co_await Seconds(0.2f);
        haptics_.Play(HapticPreset::Failure);
    }
}

}  // namespace mapwright
