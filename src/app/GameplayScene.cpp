#include "app/GameplayScene.h"

#include "app/GameplayComposer.h"
#include "app/MapCommands.h"
#include "engine/base/Log.h"
#include "engine/flow/Loop.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Layouts.h"
#include "features/windows/InstallWindows.h"
#include "services/core/catalogues/LevelsSettings.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/NetworkReachabilityService.h"
#include "shell/overlays/InstallOverlays.h"
#include "shell/ui/InstallUi.h"
#include "shell/view/MapView.h"
#include "world/connections/DragCamera.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

void Play(Scene& scene) {
    auto& services = scene.container;
    InstallUi(services, scene.root);
    InstallWindows(services);
    GameplayComposer::Install(services);
    GameplayComposer::Initialize(services);
    GameplayComposer::StartLogic(services);

    auto& ground = scene.root.AddChild("Map");
    ground.place = {.anchorMin = {0, 0}, .anchorMax = {1, 1}, .pivot = {0, 0}};
    ground.catchesTouches = false;
    ground.Add(services.Make<MapView>(ground));
    AddOverlays(services);

    auto& loop = services.Get<Loop>();
    auto& scope = scene.GetScope();
    scope.Add(loop.On(StepPhase::Tick, [&services] { GameplayComposer::Tick(services); }));
    scope.Add(loop.On(StepPhase::LateTick, [&services] { GameplayComposer::LateTick(services); }));

    scope.Start(services.Get<NetworkReachabilityService>().Guard(scene.root));
    AddMapCommands(services, scope);
    if (std::exchange(services.Get<RuntimeVariables>().isFirstEnter, false))
        services.Get<AnalyticsManager>().TrackApplicationLoaded();

    auto& level = services.Get<LevelData>();
    scope.Start(services.Get<DragCamera>().StartLevelEnterAnimation(Hex(level.cameraQ, level.cameraR)));
}

// Says that the map can't be shown, and tries again when the player wants to.
void OfferNewAttempt(Scene& scene) {
    auto& message = scene.root.GetStage().layouts.Build("StartFailed", scene.root);
    scene.GetScope().Add(
        message.Find<Button>("TryAgain").Clicked.Connect([&scenes = scene.container.Get<SceneManagerService>()] {
            scenes.RestartCurrentScene();
        }));
}

}  // namespace

SceneScript GameplayScene() {
    return {.begin = [](Scene& scene) {
        try {
            Play(scene);
        } catch (...) {
            Log::Failure("GameplayScene", std::current_exception());
            OfferNewAttempt(scene);
        }
        scene.container.Get<SceneManagerService>().SceneStarted.Raise(scene);
    }};
}

}  // namespace mapwright
