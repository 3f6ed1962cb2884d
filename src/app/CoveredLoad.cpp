#include "app/CoveredLoad.h"

#include "app/SplashController.h"
#include "engine/flow/Loop.h"

namespace mapwright {

Flow<> CoverLoad(SplashController& splash, Scene& cover, std::shared_ptr<SceneLoad> load) {
    while (!load->IsReady()) co_await NextFrame();
    co_await splash.ForceComplete();

    co_await cover.container.Get<SceneManagerService>().Begin(load);
    auto& screen = splash.node;
    co_await Animate(screen, screen.alpha, 0, 0.25f);
    co_await cover.container.Get<Scenes>().Unload(cover.name);
}

}  // namespace mapwright
