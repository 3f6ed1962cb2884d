#include "engine/data/AuthoredFile.h"
#include "engine/device/DeviceEvents.h"
#include "engine/flow/Commands.h"
#include "engine/flow/Loop.h"
#include "features/capture/bots/CtBotService.h"
#include "features/capture/economy/CtPriceIncrementDataLayer.h"
#include "features/capture/event/GlobalEventTimer.h"
#include "features/capture/map/CaptureEntry.h"
#include "features/capture/map/CtLevelRepository.h"
#include "features/capture/map/LatecomerCoins.h"
#include "features/capture/record/CtConfigProvider.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/capture/record/CtRuntimeVariables.h"
#include "features/events/RuntimeGameEventInfo.h"
#include "features/guides/LevelGuideSettings.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/OfflineInfoService.h"
#include "world/economy/GpmService.h"
#include "world/economy/OpenHexCommand.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/InstallLevels.h"
#include "world/levels/InstallMap.h"
#include "world/levels/MapComposer.h"

namespace mapwright {
namespace {

LevelData CurrentLevel(Container& scene) {
    auto& levels = scene.Get<CtLevelRepository>();
    if (auto* level = levels.GetCurrentLoadLevelData()) return *level;
    throw std::runtime_error(fmt::format("There is no level \"{}\"", levels.CurrentLevelName()));
}

CtSectorInfo CurrentPrices(Container& scene) {
    return FindCtSectorInfo(scene.Get<LevelData>().name, scene.Get<CtConfigProvider>().Config().levelSectorInfoConfig,
                            scene.Get<Files>());
}

void AddBotCommands(CtBotService& bots, OpenHexCommand& hexes, Commands& commands, Scope& scope) {
    scope.Add(commands.Add("bot_turn", "ID", [&](std::string id) {
        for (auto& bot : bots.Bots())
            if (bot.Data().botId == id) return bot.ActivateBotAction();
        throw Commands::Error("There is no bot " + id);
    }));
    scope.Add(
        commands.Add("capture", "Q R OWNER", [&](int q, int r, std::string owner) { hexes.Capture({q, r}, owner); }));
}

void InstallBots(Container& scene) {
    scene.Give(Random::Generator());
    scene.Bind<CtMapBuildingInfo>();
    scene.Bind<ProductionChainGraph>();
    scene.Bind<CtBotBuildingConnectionService>();
    scene.Bind<CtBotUpgradeBuildingService>();
    scene.Bind<CtBotView>();
    scene.Bind<CtBotHands>();
    scene.Bind<CtBotService>().As<ICaptureState>();
    AddStep(scene, Phase::Initialize, "MapComposer.PostInitialize",
            [](CtMapBuildingInfo& owners, ProductionChainGraph& graph, CtBotBuildingConnectionService& lines,
               CtBotService& bots) {
                owners.Initialize();
                graph.Build();
                lines.Initialize();
                bots.Initialize();
            });
    AddStep(scene, Phase::Tick, "MapComposer", [](CtBotService& bots) { bots.Tick(Loop::stepSeconds); });
    AddStep(scene, Phase::StartLogic, anywhere, AddBotCommands);
}

// Lets the bots catch up when the scene starts, the game comes back from the background or the device has slept.
void LetBotsReturn(CtBotService& bots, CtDataLayer& event, const OfflineInfoService& offline,
                   const GlobalEventTimer& run, const TimeService& time, DeviceEvents& device, Scope& scope) {
    bots.ReturnAfter(offline.TimeSinceOffline(), time.GetCurrentTimeStamp() - run.StartTime);
    scope.Add(device.Paused.Connect([&](bool isPaused) {
        if (isPaused) return;
        const auto absence = offline.TimeSinceOffline();
        bots.ReturnAfter(absence, absence);
        // The game may be left before the next frame, and killed. Earnings and contestants have counted the absence.
        event.OfflineStartTime() = time.GetCurrentTimeStamp();
    }));
}

void EndowLatecomer(const MapComposer& map, const LatecomerCoins& coins, const GlobalEventTimer& run,
                    const TimeService& time) {
    if (map.HasStartedAfresh()) coins.Give(time.GetCurrentTimeStamp() - run.StartTime);
}

}  // namespace

// Installs the territory event's map, which works like the main game's but with other rules, and its bots.
void InstallCaptureRules(Container& scene) {
    scene.Keep(EventMapRules());
    scene.Bind<CtDataLayer>().As<IOfflineTimeDataProvider>();
    scene.Bind<CtLevelRepository>().As<LevelRepository>();
    scene.BindResultOf(CurrentLevel);
    scene.BindResultOf(CurrentPrices);
    scene.BindResultOf([](Container& services) {
        auto& event = services.Get<CtDataLayer>();
        return SavedGpm{event->run.gpm, event->globalGpm, event->run.incomeCount};
    });
    scene.Bind<CtPriceIncrementDataLayer>().As<PriceIncrementDataLayer>();
    scene.Bind<CtPriceCalculationPriceService>().As<ITilePriceCalculationService>();
    scene.Bind<LatecomerCoins>();
    InstallMap(scene);
    InstallBots(scene);
    AddStep(scene, Phase::Initialize, "GameStateDataLayer", &CtConfigProvider::Initialize);
    AddStep(scene, Phase::Initialize, "LevelRepository", Make<LevelData>);
}

// Call this after InstallGuides: the event's map has its own list of lessons.
void InstallCaptureGuides(Container& scene) {
    scene.BindResultOf(
        [](Container& services) { return ReadGuideSettings(services, "Assets/Settings/CtGuides.json"); });
}

void InstallCaptureMap(Container& scene) {
    scene.Bind<IFinishLevelNotificator>();
    scene.Bind<CaptureEntry>();
    scene.Bind<RuntimeGameEventInfo>();
    InstallMapScene(scene);
    InstallCaptureRules(scene);
    AddStep(scene, Phase::Initialize, "MapComposer", EndowLatecomer);
    AddStep(scene, Phase::StartLogic, "MapComposer", LetBotsReturn);
    AddStep(scene, Phase::StartCore, "CameraIntro", &CaptureEntry::Enter);
    AddStep(scene, Phase::StartCore, anywhere,
            [](CtRuntimeVariables& thisRun) { thisRun.HasPlayerEnteredTheEvent = true; });
}

}  // namespace mapwright
