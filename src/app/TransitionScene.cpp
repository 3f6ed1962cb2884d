#include "app/TransitionScene.h"

#include "app/CoveredLoad.h"
#include "app/SplashController.h"

namespace mapwright {

SceneScript TransitionScene() {
    return {.begin = [](Scene& scene) {
        auto& splash = SplashController::ManualShow(scene.container, scene.root);
        scene.GetScope().Start(CoverLoad(splash, scene, scene.container.Get<SceneManagerService>().LoadNextScene()));
    }};
}

}  // namespace mapwright
