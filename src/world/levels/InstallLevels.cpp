#include "world/levels/InstallLevels.h"

#include "engine/flow/Commands.h"
#include "engine/flow/Loop.h"
#include "engine/run/Scenes.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/OfflineInfoService.h"
#include "services/wrapper/AnalyticsManager.h"
#include "world/connections/DragCamera.h"
#include "world/economy/Buildings.h"
#include "world/economy/PriceIncrementDataLayer.h"
#include "world/economy/WalletService.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/HapticManager.h"
#include "world/levels/MainLevelRepository.h"
#include "world/levels/SceneManagerService.h"
#include "world/map/MapRules.h"

namespace mapwright {
namespace {

LevelData CurrentLevel(Container& scene) {
    auto& levels = scene.Get<MainLevelRepository>();
    if (auto* level = levels.GetCurrentLoadLevelData()) return *level;
    throw std::runtime_error(fmt::format("There is no level \"{}\"", levels.CurrentLevelName()));
}

LevelProgress CurrentProgress(Container& scene) {
    return {scene.Get<MainLevelRepository>().TotalIndex(),
            scene.Get<GameStateDataLayer>()->completedLevelsCountAfterHubVersion};
}

// Game time continues through changes of scene, for quests that come back after a while.
void SetGameTime(Buildings& buildings, Loop& loop) { buildings.now = loop.Seconds(); }

void TrackApplicationLoaded(RuntimeVariables& thisRun, AnalyticsManager& analytics) {
    if (std::exchange(thisRun.isFirstEnter, false)) analytics.TrackApplicationLoaded();
}

Flow<> TryStartCameraAnimation(DragCamera& camera, const LevelData& level, const GuideStatus& guides) {
    const Hex hex(level.cameraQ, level.cameraR);
    if (guides.IsAnyGuideStarted()) co_return camera.MoveCameraToHex(hex);
    co_await camera.StartLevelEnterAnimation(hex);
}

// Lets scripts switch to another scene: "scene Gameplay".
void AddSceneCommands(Scene& scene, SceneManagerService& scenes, Commands& commands, Scope& scope) {
    scope.Add(commands.AddState("scene", [&] { return scene.name; }));
    scope.Add(commands.Add("scene", "NAME", [&](std::string name) {
        if (name != Constants::Scene::GAMEPLAY && name != Constants::Scene::CAPTURE_TERRITORIES)
            throw Commands::Error("There is no such scene with a map");
        scenes.LoadNextSceneWithTransitionScene(name);
    }));
}

}  // namespace

void InstallSceneManager(Container& application) { application.Bind<SceneManagerService>(); }

void InstallLevelChain(Container& scene) {
    scene.Bind<MainLevelRepository>().As<LevelRepository>();
    scene.BindResultOf(CurrentLevel);
    scene.BindResultOf(CurrentProgress);
    scene.Bind<FinishLevelCommand>().As<IFinishLevelNotificator>();
    AddStep(scene, Phase::Initialize, "LevelRepository", Make<LevelData>);
}

void InstallLevels(Container& scene) {
    InstallMapScene(scene);
    InstallLevelChain(scene);
    scene.Bind<MainOfflineTimeDataProvider>().As<IOfflineTimeDataProvider>();

    AddStep(scene, Phase::Initialize, "WalletService", Make<WalletService>);
    AddStep(scene, Phase::Initialize, "CameraOff", [](DragCamera& camera) { camera.SetCameraEnabled(false); });
    AddStep(scene, Phase::StartLogic, "ApplicationLoaded", TrackApplicationLoaded);
    AddStep(scene, Phase::StartLogic, "CameraOn", [](DragCamera& camera) { camera.SetCameraEnabled(true); });
    AddStep(scene, Phase::StartCore, "CameraIntro", TryStartCameraAnimation);
}

void InstallMapScene(Container& scene) {
    scene.Bind<HapticManager>();
    AddStep(scene, Phase::Initialize, "Buildings", SetGameTime);
    AddStep(scene, Phase::Initialize, anywhere, Make<HapticManager>);
    AddStep(scene, Phase::StartLogic, anywhere, AddSceneCommands);
    AddStep(scene, Phase::StartCore, "TransitionScene", &SceneManagerService::WaitTransitionSceneFullUnloaded);
}

}  // namespace mapwright
