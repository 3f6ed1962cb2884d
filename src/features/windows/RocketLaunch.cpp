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
    onlyLevelMap_ = services_.navigator->Lock<LevelMapWindow>();
    auto& interface = services_.interface;
    auto& fade = interface.fade;
    fade.alpha = 0;
    fade.SetActive(true);
    if (!services_.rocket.Rocket()) co_return;
    co_await AwaitLastRewards();
    for (auto* layer : {&interface.worldCanvas, &interface.sectorLocks, &interface.popups, &interface.backHud,
                        &interface.hud, &interface.topHud, &interface.pointerCanvas, &interface.currencyContainer})
        Animate(*layer, layer->alpha, 0, 0.4f);
    co_await StartFlyAnimation();
    co_await Animate(fade, fade.alpha, 1, 1);
}

// The rewards of the chest only fly once its windows have closed.
Flow<> RocketLaunch::AwaitLastRewards() {
    co_await AwaitWhatFollows(*services_.navigator);
    co_await Frames(framesForWhatFollows);
    co_await services_.flights->AwaitLanding();
}

Flow<> RocketLaunch::PlayTransition() {
    constexpr float secondsToAdmire = 1.5f;
    auto& fade = services_.interface.fade;
    auto levelMap =
        co_await services_.navigator->ShowWindow<LevelMapWindow>(LevelMapWindow::Data{.isShowingAnimations = true});
    Animate(fade, fade.alpha, 0, 0.4f);
    co_await levelMap->PlayNextLevelAnimation();
    co_await Seconds(secondsToAdmire);
    co_await Animate(fade, fade.alpha, 1, 0.3f);  // the next scene fades in from the dark
}

// Moves the camera to the rocket to watch it leave.
Flow<> RocketLaunch::StartFlyAnimation() {
    auto& camera = services_.camera;
    co_await Seconds(0.5f);
    camera.MoveCameraToHexTween(services_.rocket.Rocket()->hex, 1);
    camera.SetCameraSize(camera.SizeForScreen(8.5f));
    camera.SetMoveCamera(false);
    co_await Seconds(1);
    services_.haptics.Play(HapticPreset::Failure);
    services_.audio.Play(Constants::Sound::LevelEnd::ROCKET_LAUNCH);
    services_.rocket.Launched.Raise();
    for (int i = 0; i < 10; ++i) {
        co_await Seconds(0.2f);
        services_.haptics.Play(HapticPreset::Failure);
    }
}

}  // namespace mapwright
