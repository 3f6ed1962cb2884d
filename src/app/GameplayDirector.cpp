#include "app/GameplayDirector.h"

#include "engine/base/Log.h"
#include "engine/flow/Loop.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Layouts.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

void Play(Scene& scene, const Composer& composer) {
    auto& lifecycle = Lifecycle::Start(scene.container, composer);
    auto& loop = scene.container.Get<Loop>();
    auto& scope = scene.GetScope();
    scope.Add(loop.On(StepPhase::Tick, [&lifecycle] { lifecycle.Tick(); }));
    scope.Add(loop.On(StepPhase::LateTick, [&lifecycle] { lifecycle.LateTick(); }));
    scope.Start(lifecycle.StartCore());
}

// Shows a message that the map can't be shown, with a button to try again.
void OfferNewAttempt(Scene& scene) {
    auto& message = scene.root.GetStage().layouts.Build("StartFailed", scene.root);
    scene.GetScope().Add(
        message.Find<Button>("TryAgain").Clicked.Connect([&scenes = scene.container.Get<SceneManagerService>()] {
            scenes.RestartCurrentScene();
        }));
}

}  // namespace

SceneScript GameplayDirector(Composer composer) {
    return {.begin = [composer = std::move(composer)](Scene& scene) {
        try {
            Play(scene, composer);
        } catch (...) {
            Log::Failure("GameplayDirector", std::current_exception());
            OfferNewAttempt(scene);
        }
        scene.container.Get<SceneManagerService>().SceneStarted.Raise();
    }};
}

}  // namespace mapwright
