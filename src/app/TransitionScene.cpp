#include "app/TransitionScene.h"

#include "app/CoveredLoad.h"

namespace mapwright {

SceneScript TransitionScene() {
    return {.begin = [](Scene& scene) {
        scene.GetScope().Start(CoverLoad(scene, scene.container.Get<SceneManagerService>().LoadNextScene()));
    }};
}

}  // namespace mapwright
