#include "app/GameplayComposer.h"

#include "engine/flow/Loop.h"
#include "engine/nodes/Stage.h"
#include "features/windows/RocketWindow.h"
#include "services/core/lifecycle/Features.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/OfflineInfoService.h"
#include "services/wrapper/RateUsManager.h"
#include "shell/overlays/InstallOverlays.h"
#include "shell/overlays/MapSounds.h"
#include "shell/ui/FeedbackService.h"
#include "shell/ui/InactivityInterstitialAdManager.h"
#include "shell/ui/UiComposer.h"
#include "shell/ui/WindowTable.h"
#include "world/connections/DragCamera.h"
#include "world/connections/MapInputHandlers.h"
#include "world/economy/AdsService.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/HapticManager.h"
#include "world/levels/MainLevelRepository.h"
#include "world/levels/MapComposer.h"

namespace mapwright {
namespace {

void SwitchCameraOff(Container& scene) { scene.Get<DragCamera>().SetCameraEnabled(false); }
void SwitchCameraOn(Container& scene) { scene.Get<DragCamera>().SetCameraEnabled(true); }
void FitCamera(Container& scene) { scene.Get<DragCamera>().SetScreen(scene.Get<Stage>().Size()); }
// Quests that come back after a while count on through changes of scene.
void SetGameTime(Container& scene) { scene.Get<Buildings>().now = scene.Get<Loop>().Seconds(); }
void Produce(Container& scene) { scene.Get<Buildings>().Advance(Loop::stepSeconds); }

void StartAds(Container& scene) {
    constexpr int minStars = 4;
    auto& sectors = scene.Get<TryUnlockSectorCommand>();
    sectors.showRateUs = [&rateUs = scene.Get<RateUsManager>()] { return rateUs.ShowRateUs(minStars); };
    scene.Get<AdsService>().StartOnMap(scene.Get<Map>(), sectors);
}

// A service may use what stands above it, and nothing below.
constexpr LifecycleStep initialize[] = {
    {"GameStateDataLayer", Make<GameStateDataLayer>},
    {"MainLevelRepository", Make<MainLevelRepository>},
    {"WalletService", Make<WalletService>},
    {"AlarmOfflineClockManager", Make<AlarmOfflineClockManager>},
    {"OfflineInfoService", Make<OfflineInfoService>},
    {"CoreFeaturesComposer", Make<CoreFeaturesComposer>},
    {"DragCamera", SwitchCameraOff},
    {"Buildings", SetGameTime},
    {"MapComposer", Call<MapComposer, &MapComposer::LoadLevel>},
    {"RuntimeFeaturesComposer", Make<RuntimeFeaturesComposer>},
    {"MapConnectionInput", Call<MapConnectionInput, &MapConnectionInput::CheckConnections>},
    {"MapInputHandlers", Make<MapInputHandlers>},
    {"MapSounds", Make<MapSounds>},
    {"FeedbackService", Make<FeedbackService>},
    {"BuildingSoundService", Make<BuildingSoundService>},
    {"RocketWindowInvoker", Make<RocketWindowInvoker>},
    {"HapticManager", Make<HapticManager>},
    {"InactivityInterstitialAdManager", Make<InactivityInterstitialAdManager>},
    {"UiComposer", Call<UiComposer, &UiComposer::Initialize>},
};

constexpr LifecycleStep startLogic[] = {
    {"CoreFeaturesComposer", Call<CoreFeaturesComposer, &CoreFeaturesComposer::StartLogic>},
    {"OfflineInfoService", Call<OfflineInfoService, &OfflineInfoService::StartLogic>},
    {"DragCamera", SwitchCameraOn},
    {"UiComposer", Call<UiComposer, &UiComposer::StartLogic>},
    {"AdsService", StartAds},
};

constexpr LifecycleStep tick[] = {
    {"ConnectionsService", Call<ConnectionsService, &ConnectionsService::Tick>},
    {"Buildings", Produce},
    {"RuntimeFeaturesComposer", Call<RuntimeFeaturesComposer, &RuntimeFeaturesComposer::Tick>},
    {"MapConnectionInput", Call<MapConnectionInput, &MapConnectionInput::Tick>},
};

constexpr LifecycleStep lateTick[] = {
    {"Screen", FitCamera},
    {"DragCamera", Call<DragCamera, &DragCamera::Tick>},
    {"MapSounds", Call<MapSounds, &MapSounds::Tick>},
};

}  // namespace

void GameplayComposer::Install(Container& scene) {
    scene.Bind<MainLevelRepository>();
    auto& levels = scene.Get<MainLevelRepository>();
    auto* level = levels.GetCurrentLoadLevelData();
    if (!level) throw std::runtime_error(fmt::format("There is no level \"{}\"", levels.CurrentLevelName()));
    scene.Keep(*level);
    scene.Keep(
        LevelProgress{levels.TotalIndex(), scene.Get<GameStateDataLayer>()->completedLevelsCountAfterHubVersion});

    scene.Bind<AlarmOfflineClockManager>();
    scene.Bind<MainOfflineTimeDataProvider>().As<IOfflineTimeDataProvider>();
    scene.Bind<OfflineInfoService>();
    scene.Bind<CoreFeaturesComposer>();
    scene.Bind<RuntimeFeaturesComposer>();

    MapComposer::Install(scene, MainMapRules());

    scene.Bind<DragCamera>();
    scene.Bind<MapUserInput>();
    scene.Bind<MapConnectionInput>();
    scene.Bind<MapInputHandlers>();
    InstallOverlays(scene);
    scene.Bind<FinishLevelCommand>();
    BindWindow<RocketWindow>(scene, {.lazy = true});
    scene.Bind<RocketWindowInvoker>();
    scene.Bind<HapticManager>();
    scene.Bind<AdsService>();
    scene.Bind<InactivityInterstitialAdManager>();
    scene.Start();
}

void GameplayComposer::Initialize(Container& scene) { RunSteps(initialize, scene, OnFailure::Stop); }
void GameplayComposer::StartLogic(Container& scene) { RunSteps(startLogic, scene, OnFailure::Stop); }
void GameplayComposer::Tick(Container& scene) { RunSteps(tick, scene, OnFailure::GoOn); }
void GameplayComposer::LateTick(Container& scene) { RunSteps(lateTick, scene, OnFailure::GoOn); }

}  // namespace mapwright
