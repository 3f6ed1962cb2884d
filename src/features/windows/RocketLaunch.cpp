#include "features/windows/RocketLaunch.h"

#include "engine/device/Haptics.h"
#include "features/windows/LevelMapWindow.h"
#include "features/windows/WindowsSounds.h"
#include "services/audio/IAudioService.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/FreeScreen.h"
#include "shell/ui/UiHierarchyProvider.h"
#include "world/connections/DragCamera.h"
#include "world/economy/GoalBuilding.h"

namespace mapwright {

Flow<> RocketLaunch::PlayLaunch() {
    onlyLevelMap_ = navigator_->Lock<LevelMapWindow>();
    auto& fade = interface_.fade;
    fade.alpha = 0;
    fade.SetActive(true);
    if (!rocket_.Rocket()) co_return;
    co_await AwaitLastRewards();
    for (auto* layer : {&interface_.worldCanvas, &interface_.sectorLocks, &interface_.popups, &interface_.backHud,
                        &interface_.hud, &interface_.topHud, &interface_.pointerCanvas, &interface_.currencyContainer})
        Animate(*layer, layer->alpha, 0, 0.4f);
    co_await StartFlyAnimation();
    co_await Animate(fade, fade.alpha, 1, 1);
}

// Those of the chest wait until its windows have closed.
Flow<> RocketLaunch::AwaitLastRewards() {
    co_await AwaitWhatFollows(*navigator_);
    co_await Frames(framesForWhatFollows);
    co_await flights_->AwaitLanding();
}

Flow<> RocketLaunch::PlayTransition() {
    constexpr float secondsToAdmire = 1.5f;
    auto levelMap = co_await navigator_->ShowWindow<LevelMapWindow>(LevelMapWindow::Data{.isShowingAnimations = true});
    Animate(interface_.fade, interface_.fade.alpha, 0, 0.4f);
    co_await levelMap->PlayNextLevelAnimation();
    co_await Seconds(secondsToAdmire);
    co_await Animate(interface_.fade, interface_.fade.alpha, 1, 0.3f);  // the next scene comes out of the dark
}

// Takes the camera along to see the rocket go.
Flow<> RocketLaunch::StartFlyAnimation() {
    co_await Seconds(0.5f);
    camera_.MoveCameraToHexTween(rocket_.Rocket()->hex, 1);
    camera_.SetCameraSize(camera_.SizeForScreen(8.5f));
    camera_.SetMoveCamera(false);
    co_await Seconds(1);
    haptics_.Play(HapticPreset::Failure);
    audio_.Play(Constants::Sound::LevelEnd::ROCKET_LAUNCH);
    rocket_.Launched.Raise();
    for (int i = 0; i < 10; ++i) {
        co_await Seconds(0.2f);
        haptics_.Play(HapticPreset::Failure);
    }
}

}  // namespace mapwright
