#include "engine/run/Scenes.h"
#include "features/windows/NoInternetWindowInvoker.h"
#include "features/windows/RocketLaunch.h"
#include "features/windows/RocketWindow.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/wrapper/NetworkReachabilityService.h"
#include "shell/ui/WindowTable.h"

namespace mapwright {

// The main map's windows that belong to no other feature.
void InstallWindows(Container& scene) {
    BindWindow<RocketWindow>(scene, {.lazy = true});
    scene.Bind<RocketWindowInvoker>();
    scene.Bind<RocketLaunch>().As<ILevelEnding>();
    AddStep(scene, Phase::Initialize, "RocketWindowInvoker", Make<RocketWindowInvoker>);
    AddStep(scene, Phase::Initialize, "NoInternetWindowInvoker", [](NetworkReachabilityService& network, Scene& own) {
        own.GetScope().Start(NoInternetWindowInvoker::Guard(network, own.root));
    });
}

}  // namespace mapwright
