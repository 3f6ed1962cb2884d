#include "debug/cheats/CaptureCheats.h"

#include "debug/DebugAnalyticsNames.h"
#include "debug/cheats/BenchmarkCheats.h"
#include "debug/cheats/CardCheats.h"
#include "debug/cheats/CtDebugBotInfoView.h"
#include "debug/cheats/CtOpenHexAsBotInputHandler.h"
#include "debug/cheats/SharedCheats.h"
#include "debug/console/DebugConsoleGameObj.h"
#include "debug/console/TimeControls.h"
#include "engine/base/Log.h"
#include "engine/widgets/Layouts.h"
#include "features/capture/advisors/AdvisorsFeature.h"
#include "features/capture/bots/CtBotService.h"
#include "features/capture/machine/RoyalMachine.h"
#include "features/capture/map/CtLevelRepository.h"
#include "features/capture/pass/CtBattlePassEvent.h"
#include "features/capture/record/CtDataLayer.h"
#include "features/capture/record/CtRuntimeVariables.h"
#include "features/capture/ui/CtBuildingPointers.h"
#include "features/events/leaderboard/LeaderboardEvent.h"
#include "features/goals/GoalService.h"
#include "features/guides/GuideManager.h"
#include "features/level_features/map_coins/MapCoinsFeature.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/core/ids/ContentNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/DatabaseService.h"
#include "shell/ui/UiHierarchyProvider.h"
#include "shell/view/MapEffects.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/WalletService.h"
#include "world/levels/MapComposer.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

// --- Game

std::string GetRoyalMachineLootInfo(const CtRoyalMachineData& machine) {
    return fmt::format("Royal machine roulette number: {} reward id: {}", machine.GetListRewardIndex(),
                       machine.rewardIndex);
}

// Restarts the leaderboard too, since the bots of the next level take their names from its new contestants.
void NextLevel(CtLevelRepository& levels, MapComposer& map, LeaderboardEvent& leaderboard, const TimeService& time,
               SceneManagerService& scenes) {
    map.FinishLevel();
    levels.SetNextLevel();
    leaderboard.DebugStartNext(time.GetLocalMidnight());
    scenes.RestartCurrentScene();
}

// Opens the hexes of rivals too, except for their homes.
void OpenAll(const Map& map, OpenHexCommand& hexes) {
    for (auto& tile : map.Tiles())
        if (!tile.isHome) hexes.OpenHexForFree(tile.hex, HexGiver::Tester);
}

void AddGameCheats(Cheats& cheats, Container& scene) {
    auto& wallet = scene.Get<WalletService>();
    auto& scenes = scene.Get<SceneManagerService>();
    auto& mapComposer = scene.Get<MapComposer>();
    auto& levels = scene.Get<CtLevelRepository>();
    auto& map = scene.Get<Map>();
    auto& hexes = scene.Get<OpenHexCommand>();
    auto& advisors = scene.Get<AdvisorsFeature>();
    auto& cards = scene.Get<GlobalInventoryStorage>();
    auto& machine = scene.Get<CtDataLayer>()->run.royalMachineData;

    const auto loot = std::make_shared<std::string>(GetRoyalMachineLootInfo(machine));
    scene.Get<Scope>().Add(scene.Get<RoyalMachine>().OnRoyalMachineRollSucceed.Connect(
        [=, &machine] { *loot = GetRoyalMachineLootInfo(machine); }));

    namespace Currency = Constants::UserResource;
    namespace EventCurrency = CtConstants::Resource;
    constexpr auto debug = Constants::Analytics::Income::DEBUG;
    constexpr Amount largest = std::numeric_limits<std::int32_t>::max();
    cheats.Add("Game",
               {{"Royal machine", cheat::Label([loot] { return *loot; })},
                {fmt::format("Next level \n №{}", levels.CurrentLevelName()), cheat::Button([&] {
                     NextLevel(levels, mapComposer, scene.Get<LeaderboardEvent>(), scene.Get<TimeService>(), scenes);
                 }),
                 "next_level"},
                CurrencyCheat({"Set Coins", EventCurrency::COIN, 100'000, debug}, wallet),
                CurrencyCheat({"Set Crystals", Currency::CRYSTAL, 1000, debug}, wallet),
                CurrencyCheat({"Set Skip Tickets", Currency::SKIP_TICKET, 50, "DEBUG"}, wallet),
                CurrencyCheat({"Set Stars", EventCurrency::STAR, 5000, "DEBUG"}, wallet),
                CurrencyCheat({"Set Book", EventCurrency::BOOK, 100, debug, largest}, wallet),
                CurrencyCheat({"Set Machine Token", EventCurrency::ROYAL_MACHINE_TOKEN, 100, debug, largest}, wallet),
                {"Open All", cheat::Button([&] { OpenAll(map, hexes); })},
                {"Open free tiles", cheat::Button([&] { OpenFreeHexes(map, hexes); })},
                RestartCheat(mapComposer, scenes),
                {"Add Cards", cheat::Button([&] { AddCardsToAll(advisors, cards, 5000); })},
                {"Show FPS", cheat::Button([&] { scene.Get<DebugConsoleGameObj>().ShowFPS(); })},
                LanguageCheat(scene.Get<LocalizationManager>(), scene.Get<const PublisherSettings>(), scenes),
                BoostSpeedCheat(scene.Get<BoosterFeature>())});
    cheats.Expand("Game");
}

// --- Lessons, goals and levels

void AddTutorialCheats(Cheats& cheats, GuideManager& guides) {
    cheats.Add("Tutorial", {{"Skip current tutorial", cheat::Button([&] { guides.SkipCurrentGuide(); })},
                            {"Skip all tutorials", cheat::Button([&] { guides.SkipAllGuides(); })}});
    cheats.Expand("Tutorial");
}

void FinishGoals(GoalChain& goals, int count) {
    if (!goals.FirstGoal()) throw Commands::Error("no goal runs");
    for (; count > 0 && goals.FirstGoal(); --count) goals.FinishGoal(*goals.FirstGoal());
}

void AddGoalCheats(Cheats& cheats, IGoalService& service) {
    auto& goals = service.Chain();
    cheats.Add("Goals", {{"Complete first goal", cheat::Button([&] { FinishGoals(goals, 1); })},
                         {"Complete current goals", cheat::Button([&] { FinishGoals(goals, 4); })},
                         {"Start all goals", cheat::Button([&] { goals.DebugStartAllGoals(); })}});
    cheats.Expand("Goals");
}

void AddLevelCheats(Cheats& cheats, const GameSettings& settings, CtLevelRepository& levels, MapComposer& map,
                    SceneManagerService& scenes, const IGpmService& income) {
    cheats.Add("Level", {LevelCheat(settings.levels.ctLevels, levels, map, scenes), IncomeCheat(income)});
}

// --- The pass

bool TryCompleteStage(CtBattlePassEvent& pass) {
    const Amount missing = pass.GetTargetStageProgress(pass.Data().stageIndex);
    if (missing > 0) pass.AddProgressDebug(missing);
    return missing > 0;
}

void AddBattlePassCheats(Cheats& cheats, CtBattlePassEvent& pass) {
    cheats.Add("BattlePass", {{"Complete One Stage", cheat::Button([&] {
                                   if (!TryCompleteStage(pass))
                                       Log::Error("Debug", "Stage index > AllStagesProgress.Count, aborting");
                               })},
                              {"Complete All Stages", cheat::Button([&] {
                                   while (TryCompleteStage(pass)) continue;
                               })}});
}

// --- Coins and bots on the map

void AddMapCoinCheats(Cheats& cheats, CtRuntimeVariables& flags, Signals& signals) {
    cheats.Add("MapCoin",
               {{"Is Debug Enabled", cheat::Flag(flags.IsMapCoinDebugEnabled)},
                {"Spawn map coins", cheat::Button([&] { signals.Get<DebugCreateMapCoinSignal>().Raise({}); })},
                {"Steal count", cheat::Input([&](int count) { flags.CountStealMapCoin = count; })}});
}

// Shows who the bots are: a text over the map, and their ids on the signs of their cities.
Cheat BotInfoCheat(UiHierarchyProvider& interface, Layouts& layouts, CtBuildingPointers& pointers) {
    auto& view = layouts.Build("CtDebugBotInfo", interface.debugObject, Birth::Inactive);
    return {"Enable bot debug info",
            cheat::Toggle([&] { return view.SwitchedOn(); },
                          [&](bool isOn) {
                              view.SetActive(isOn);
                              pointers.IsDebugInfoActive = isOn;
                          }),
            "bot_names"};
}

Cheat CaptureAsBotCheat(const CtBotService& bots, CtOpenHexAsBotInputHandler& fingers) {
    constexpr std::string_view nobody = "None";
    std::vector<std::string> options{std::string(nobody)};
    options.insert(options.end(), bots.BotIds().begin(), bots.BotIds().end());
    return {"Capture as bot", cheat::Dropdown(std::move(options), [&fingers, nobody](const std::string& bot) {
                fingers.BotId = bot == nobody ? "" : bot;
            })};
}

// Shows waves for half a minute around each hex that changes hands.
Cheat HighlightCheat(Signals& signals, MapEffects& effects, const Buildings& buildings) {
    const auto captures = std::make_shared<std::optional<Connection>>();
    const auto show = [&](const CtMapOpenTileSignal& capture) {
        effects.Play("Wave", At(hexLayout.HexToPixel(capture.hex), openRise), buildings.now);
    };
    const auto highlight = [=, &signals](bool isOn) {
        captures->reset();
        if (isOn) *captures = signals.Get<CtMapOpenTileSignal>().Connect(show);
    };
    return {"Highlight captured tiles", cheat::Toggle([captures] { return captures->has_value(); }, highlight)};
}

void AddBotCheats(Cheats& cheats, Container& scene) {
    auto& flags = scene.Get<RuntimeVariables>();
    auto& bots = scene.Get<CtBotService>();
    cheats.Add("Bot debug",
               {{"Interact with bot buildings", cheat::Flag(flags.CanInteractWithBotBuildings), "touch_bots"},
                BotInfoCheat(scene.Get<UiHierarchyProvider>(), scene.Get<Layouts>(), scene.Get<CtBuildingPointers>()),
                CaptureAsBotCheat(bots, scene.Get<CtOpenHexAsBotInputHandler>()),
                HighlightCheat(scene.Get<Signals>(), scene.Get<MapEffects>(), scene.Get<Buildings>()),
                {"Force bot action", cheat::Button([&] {
                     for (auto& bot : bots.Bots()) bot.ActivateBotAction();
                 })}});
}

// --- Advisors and the save

void AddAdvisorCheats(Cheats& cheats, AdvisorsFeature& advisors, GlobalInventoryStorage& cards, ChosenCards& chosen) {
    cheats.Add(
        "Advisors",
        {SelectItemCheat(advisors, chosen), CardAmountCheat(cards, chosen), {"LayoutButton", cheat::Button([] {})}});
    cheats.Add("Advisors", OwnedItemCheats(advisors));
}

void AddProgressCheats(Cheats& cheats, SaveService& saves, const DatabaseService& database) {
    cheats.Add("Progress", {CopyProgressCheat(saves, database)});
}

}  // namespace

void InstallCaptureCheats(Container& scene) {
    scene.Get<Layouts>().Register<CtDebugBotInfoView>();
    scene.Bind<CtOpenHexAsBotInputHandler>().As<IMapInputHandler>();
    scene.Keep(ChosenCards());
    // The panel shows the groups in this order.
    const auto add = [&](auto addGroup) { AddStep(scene, Phase::StartLogic, anywhere, addGroup); };
    add(AddRemoteConfigCheats);
    add(AddGameCheats);
    add(AddTutorialCheats);
    add(AddGoalCheats);
    add(AddLevelCheats);
    add(AddLeaderboardCheats);
    add(AddBattlePassCheats);
    add(AddTimeControls);
    add(AddMapCoinCheats);
    add(AddBotCheats);
    add(AddCameraCheats);
    add(AddAdsCheats);
    add(AddAdvisorCheats);
    add(AddProgressCheats);
    InstallBenchmarkCheats(scene);
}

}  // namespace mapwright
