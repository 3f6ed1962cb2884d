#include "debug/cheats/MainCheats.h"

#include "debug/cheats/CardCheats.h"
#include "debug/cheats/SharedCheats.h"
#include "debug/console/DebugConsoleGameObj.h"
#include "engine/device/Clipboard.h"
#include "engine/device/Screen.h"
#include "features/enemies/BuildingDestructionInfo.h"
#include "features/level_features/boosters/BoosterFeature.h"
#include "features/level_features/map_coins/MapCoinsFeature.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/chests/ChestModel.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/core/catalogues/GameSettings.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/persistence/DatabaseService.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/GpmService.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/levels/FinishLevelCommand.h"
#include "world/levels/MainLevelRepository.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

namespace Currency = Constants::UserResource;

void OpenAll(Map& map, const MapSectors& sectors, OpenHexCommand& open, TryUnlockSectorCommand& unlock) {
    OpenFreeHexes(map, open);
    for (int sector = 2; sector <= sectors.MaxSector(); ++sector) {
        std::ignore = unlock.TryUnlockSector(sector, UnlockMode::Force);
        OpenFreeHexes(map, open);
    }
}

Cheat ChestsCheat(std::string label, RewardService& rewards, ResourceId chest) {
    return {std::move(label),
            cheat::Button([=, &rewards] { rewards.AccrueReward({{chest, 100}}, {.placement = "chest_shop"}); })};
}

// Adds a point of damage to the building that the tester tapped last.
Cheat DamageCheat(Signals& signals, BuildingDestructionInfo& destruction, Scope& scene) {
    const auto tapped = std::make_shared<Building*>(nullptr);
    scene.Add(signals.Get<ClickOnBuildingSignal>().Connect([=](auto& tap) { *tapped = &tap.building; }));
    return {"Damage Building", cheat::Button([=, &destruction] {
                if (!*tapped || !IsProducer((*tapped)->Type())) throw Commands::Error("tap a mine or a factory first");
                destruction.TryDamageBuilding(**tapped, 1);
            })};
}

// While this is on, signs for ads show the number of tickets. The signs of the boosters are updated at once.
Cheat SkipTicketCheat(RuntimeVariables& thisRun, BoosterFeature& boosters) {
    return {"Is SkipTicket debug enabled", cheat::Toggle([&] { return thisRun.isSkipTicketDebugEnabled; },
                                                         [&](bool isOn) {
                                                             thisRun.isSkipTicketDebugEnabled = isOn;
                                                             boosters.OnUpdateItems.Raise();
                                                         })};
}

}  // namespace

void AddGameCheats(Cheats& cheats, Container& scene) {
    auto& map = scene.Get<Map>();
    auto& mapComposer = scene.Get<MapComposer>();
    auto& sectors = scene.Get<MapSectors>();
    auto& open = scene.Get<OpenHexCommand>();
    auto& unlock = scene.Get<TryUnlockSectorCommand>();
    auto& levels = scene.Get<MainLevelRepository>();
    auto& finish = scene.Get<FinishLevelCommand>();
    auto& scenes = scene.Get<SceneManagerService>();
    auto& wallet = scene.Get<WalletService>();
    auto& chests = scene.Get<ChestModel>();
    auto& rewards = scene.Get<RewardService>();
    auto& inventory = scene.Get<InventoryFeature>();
    auto& cards = scene.Get<GlobalInventoryStorage>();
    auto& signals = scene.Get<Signals>();
    auto& thisRun = scene.Get<RuntimeVariables>();
    auto& boosters = scene.Get<BoosterFeature>();
    auto& screen = scene.Get<Screen>();

    cheats.Add(
        "Game",
        {{"Chests", cheat::Label([&] {
              return fmt::format("Common chest sequence: {} Epic chest sequence: {}",
                                 chests.GetIndexChest(ChestKind::Common), chests.GetIndexChest(ChestKind::Epic));
          })},
         {"Level", cheat::Label(levels.CurrentLevelName())},
         IncomeCheat(scene.Get<GpmService>()),
         {"Next level", cheat::Button([&] { finish.ForceCompleteLevels(1); })},
         CurrencyCheat({"Set Coins", Currency::COIN, 100'000}, wallet),
         CurrencyCheat({"Set Crystals", Currency::CRYSTAL, 1000}, wallet),
         CurrencyCheat({"Set Skip Tickets", Currency::SKIP_TICKET, 50}, wallet),
         CurrencyCheat({"Set Stars", Currency::STAR, 5000}, wallet),
         RestartCheat(mapComposer, scenes),
         ChestsCheat("Open 100 Common Chests", rewards, Constants::Chest::COMMON_GUID),
         ChestsCheat("Open 100 Epic Chests", rewards, Constants::Chest::EPIC_GUID),
         {"Open All", cheat::Button([&] { OpenAll(map, sectors, open, unlock); }), "open_all"},
         {"Open Tiles in Sector", cheat::Button([&] { OpenFreeHexes(map, open); })},
         {"Add Cards", cheat::Button([&] { AddCardsToAll(inventory, cards, 5000); })},
         {"Show FPS", cheat::Button([&] { scene.Get<DebugConsoleGameObj>().ShowFPS(); })},
         {"Create Map Coin", cheat::Button([&] { signals.Get<DebugCreateMapCoinSignal>().Raise({}); })},
         LanguageCheat(scene.Get<LocalizationManager>(), scene.Get<const PublisherSettings>(), scenes),
         BoostSpeedCheat(boosters),
         {"Set FPS", cheat::Input([&](int framesPerSecond) { screen.targetFrameRate = framesPerSecond; })},
         DamageCheat(signals, scene.Get<BuildingDestructionInfo>(), scene.Get<Scope>()),
         SkipTicketCheat(thisRun, boosters),
         LevelCheat(scene.Get<GameSettings>().levels.mainLevels, levels, mapComposer, scenes),
         {"Complete N Levels", cheat::Input([&](int count) { finish.ForceCompleteLevels(count); }), "finish_levels"}});
    cheats.Expand("Game");
}

void AddProgressCheats(Cheats& cheats, SaveService& saves, DatabaseService& database, SceneManagerService& scenes) {
    cheats.Add("Progress", {{"Load progress", cheat::Button([&] {
                                 if (!database.OverwriteData(ClipboardText()))
                                     throw Commands::Error("what was copied is no progress");
                                 scenes.RestartGame();
                             })},
                            CopyProgressCheat(saves, database)});
}

}  // namespace mapwright
