#include "app/CoveredLoad.h"

#include "app/SplashController.h"
#include "engine/flow/Loop.h"
#include "engine/nodes/Stage.h"
#include "shell/ui/SecondTaps.h"

namespace mapwright {

Flow<> CoverLoad(SplashController& splash, Scene& cover, std::shared_ptr<SceneLoad> load) {
    while (!load->IsReady()) co_await NextFrame();
    co_await splash.ForceComplete();

    co_await cover.container.Get<SceneManagerService>().Begin(load);
    auto& screen = splash.node;
    co_await Animate(screen, screen.alpha, 0, 0.25f);
    auto& scenes = cover.container.Get<Scenes>();
    // Players tap the cover while they wait, and the next tap isn't meant for what appears there.
    scenes.Active()->GetScope().Start(IgnoreTapsUnderFinger(screen.GetStage().Root()));
    co_await scenes.Unload(cover.name);
}

}  // namespace mapwright
