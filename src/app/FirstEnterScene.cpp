#include "app/FirstEnterScene.h"

#include "app/CoveredLoad.h"
#include "app/SplashController.h"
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

// Shows the publisher's logo. Taps don't shorten it, and it stays until the preparation is done.
Flow<> ShowPublisher(Node& parent, RunningFlow preparation) {
    auto& screen = parent.GetStage().layouts.Build("Publisher", parent);
    auto& sign = screen.Find("Sign");
    sign.alpha = 0;
    Animate(sign, sign.place.scale, {1, 1}, 2);
    co_await Sequence().Then(Animate(sign, sign.alpha, 1, 0.5f)).Pause(1);
    co_await preparation;
    co_await Animate(sign, sign.alpha, 0, 0.5f);
    screen.Remove();
}

Flow<> AskServers(NetworkReachabilityService& network, ConfigManager& config) {
    co_await network.CheckNetwork();
    co_await config.FirstFetch();
}

Flow<> EnterGame(Scene& scene) {
    scene.container.Get<IAdsManager>().SetBannerEnable(false);
    scene.container.Get<Haptics>().SetEnabled(scene.container.Get<PlayerPrefsService>().IsHapticEnabled);
    auto load = scene.container.Get<SceneManagerService>().LoadNextScene();
    auto& network = scene.container.Get<NetworkReachabilityService>();
    co_await ShowPublisher(scene.root,
                           scene.GetScope().Start(AskServers(network, scene.container.Get<ConfigManager>())));
    auto& splash = SplashController::ManualShow(scene.container, scene.root);
    co_await NoInternetWindowInvoker::WaitUntilAllowed(network, scene.root);
    co_await CoverLoad(splash, scene, load);
}

}  // namespace

SceneScript FirstEnterScene() {
    return {.begin = [](Scene& scene) { scene.GetScope().Start(EnterGame(scene)); }};
}

}  // namespace mapwright
