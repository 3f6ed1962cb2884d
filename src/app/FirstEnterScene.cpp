#include "app/FirstEnterScene.h"

#include "app/CoveredLoad.h"
#include "engine/device/Haptics.h"
#include "engine/flow/Tween.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Layouts.h"
#include "features/windows/NoInternetWindowInvoker.h"
#include "services/core/session/PlayerPrefsService.h"
#include "services/wrapper/ConfigManager.h"
#include "services/wrapper/IAdsManager.h"
#include "services/wrapper/NetworkReachabilityService.h"

namespace mapwright {
namespace {

// The maker's sign. It has its full length, whatever the player taps.
Flow<> ShowPublisher(Node& parent) {
    auto& screen = parent.GetStage().layouts.Build("Publisher", parent);
    auto& sign = screen.Find("Sign");
    sign.alpha = 0;
    Animate(sign, sign.place.scale, {1, 1}, 2);
    co_await Sequence().Then(Animate(sign, sign.alpha, 1, 0.5f)).Pause(1).Then(Animate(sign, sign.alpha, 0, 0.5f));
    screen.Remove();
}

Flow<> EnterGame(Scene& scene) {
    scene.container.Get<IAdsManager>().SetBannerEnable(false);
    scene.container.Get<Haptics>().SetEnabled(scene.container.Get<PlayerPrefsService>().IsHapticEnabled);
    auto load = scene.container.Get<SceneManagerService>().LoadNextScene();
    auto& network = scene.container.Get<NetworkReachabilityService>();
    auto checking = scene.GetScope().Start(network.CheckNetwork());
    co_await ShowPublisher(scene.root);
    co_await checking;
    co_await scene.container.Get<ConfigManager>().FirstFetch();
    co_await NoInternetWindowInvoker::WaitUntilAllowed(network, scene.root);
    co_await CoverLoad(scene, load);
}

}  // namespace

SceneScript FirstEnterScene() {
    return {.begin = [](Scene& scene) { scene.GetScope().Start(EnterGame(scene)); }};
}

}  // namespace mapwright
