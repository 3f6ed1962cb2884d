#include <fstream>

#include "LocalServer.h"
#include "debug/cheats/MainCheats.h"
#include "debug/console/Cheats.h"
#include "engine/device/Clipboard.h"
#include "features/enemies/BuildingDestructionInfo.h"
#include "features/events/TreasureGame.h"
#include "features/events/battle_pass/BattlePassEvent.h"
#include "features/events/daily_rewards/DailyRewardsFeature.h"
#include "features/events/lost_treasures/LostTreasuresGoalsService.h"
#include "features/events/lost_treasures/LostTreasuresMilestoneService.h"
#include "features/events/secrets_of_the_sea/SecretsOfTheSeaEvent.h"
#include "features/hub/HubBuildingService.h"
#include "features/hub/advisors/HubAdvisorFeature.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/core/catalogues/GameSettings.h"
#include "world/connections/DragCamera.h"
#include "world/economy/Buildings.h"
#include "world/economy/OpenHexCommand.h"
#include "world/levels/MainLevelRepository.h"
#include "world/map/MapSectors.h"

namespace mapwright {
namespace {

using testing::AllOf;
using testing::HasSubstr;
using testing::StartsWith;

// The panel as scripts use it: the same rows that testers tap.
template <class Game>
class WithCheats : public Game {
protected:
    WithCheats() {
        this->extra = [](Container& scene) {
            scene.Bind<Cheats>();
            InstallMainCheats(scene);
        };
    }
    std::string Use(std::string_view row) { return this->Do(fmt::format("cheat {}", row)); }
    void Refuses(std::string_view row) { EXPECT_THROW(Use(row), Commands::Error) << row; }
};
using TreasureCheats = WithCheats<TreasureGame>;

class MainCheats : public WithCheats<EventGame> {
protected:
    void ReachNextMap() {
        tester->Run(1);
        ASSERT_TRUE(ReachMap(*application));
        tester->Run(3);
    }
    Map& Land() { return Get<Map>(); }
    auto CountClosed() {
        return std::ranges::count_if(Land().Tiles(), [](auto& tile) { return !tile.open; });
    }
};

TEST_F(MainCheats, CurrenciesGoUpAndDownByStepsAndToAnyNumber) {
    Launch();
    const std::pair<const char*, const char*> uses[] = {
        {"Game/Set Coins 150", "150"},
        {"Game/Set Coins -", "0"},
        {"Game/Set Coins +", "100000"},
        {"Game/Set Coins 250", "250"},
        {"Game/Set Coins", "250"},
        {"Game/Set Crystals 7", "7"},
        {"Game/Set Crystals +", "1007"},
        {"Game/Set Crystals -", "7"},
        {"LostTreasures/Set Pickaxe +", "50"},
        {"Game/Set Skip Tickets 9000", "9000"},
        {"Game/Set Skip Tickets", "9000"},
    };
    for (auto& [row, answer] : uses) EXPECT_EQ(Use(row), answer) << row;
    Refuses("Game/Set Coins many");
    EXPECT_EQ(Use("Game/Set Coins"), "250");
}

TEST_F(MainCheats, HexesOpenInTheUnlockedSectorsOrEverywhere) {
    Launch();
    std::map<std::pair<int, int>, int> told;
    auto hearing = application->signals.Get<MapOpenTileSignal>().Connect(
        [&](const MapOpenTileSignal& opened) { ++told[{opened.hex.q, opened.hex.r}]; });
    const auto closed = CountClosed();
    Use("Game/Open Tiles in Sector");
    for (auto& tile : Land().Tiles()) EXPECT_EQ(tile.open, tile.sector == 1) << tile.hex.q << ' ' << tile.hex.r;
    Use("Game/Set Coins 5");
    Use("Game/Open All");
    EXPECT_EQ(CountClosed(), 0);
    EXPECT_EQ(std::ssize(told), closed);
    for (auto& [hex, times] : told) EXPECT_EQ(times, 1);
    EXPECT_EQ(Get<MapSectors>().Current(), Get<MapSectors>().MaxSector());
    EXPECT_EQ(Use("Game/Set Coins"), "0");
    for (auto& building : Get<Buildings>().All()) EXPECT_TRUE(building.open || !building.spawned);
}

TEST_F(MainCheats, ALevelBeginsAnewOrGivesWayToAnyOther) {
    Launch();
    const auto level = State("level").AsText();
    const auto closed = CountClosed();
    Use("Game/Open All");
    Use("Game/Set Coins 12345");
    Use("Game/Restart");
    ReachNextMap();
    EXPECT_EQ(CountClosed(), closed);
    EXPECT_EQ(State("level").AsText(), level);
    EXPECT_GE(Get<WalletService>().Coin().Count(), 12345);

    Use("Game/Open Tiles in Sector");
    const auto left = CountClosed();
    Do("level " + *level);
    ReachNextMap();
    EXPECT_EQ(CountClosed(), left) << "the level goes on";

    Refuses("Game/Level file name Level 0");
    const auto other = Get<GameSettings>().levels.mainLevels.back().name;
    Do(fmt::format("level {}", other));
    ReachNextMap();
    EXPECT_EQ(State("level").AsText(), other);
    const int finished = Get<MainLevelRepository>().TotalIndex();
    Do("finish_levels 3");
    ReachNextMap();
    EXPECT_EQ(Get<MainLevelRepository>().TotalIndex(), finished + 3);
}

TEST_F(MainCheats, TheWholeSaveIsCopiedAndLoaded) {
    Launch();
    Do("grant currency_crystals 77 currency_stars 5");
    const auto crystals = Owned("currency_crystals");
    Use("Progress/Progress to copy buffer");
    const auto saved = ClipboardText();
    EXPECT_THAT(saved, HasSubstr("walletUserData={"));

    Use("Game/Open All");
    Use("Game/Set Crystals 1");
    for (auto* broken : {"hello", "a=b;", "=;", "walletUserData={\"a\":"}) {
        Log::Capture log;
        SetClipboardText(broken);
        Refuses("Progress/Load progress");
    }
    SetClipboardText("");
    Use("Progress/Load progress");
    ReachNextMap();
    EXPECT_EQ(Owned("currency_crystals"), 1);
    SetClipboardText(saved);
    Use("Progress/Load progress");
    tester->Run(0.5f);
    EXPECT_EQ(application->scenes.Active()->name, "FirstEnter");
    ReachNextMap();
    EXPECT_EQ(Owned("currency_crystals"), crystals);
    EXPECT_GT(CountClosed(), 0);
    Use("Game/Set Crystals 3");
    ComeBackAfter(1);
    EXPECT_EQ(Owned("currency_crystals"), 3) << "what follows is saved again";

    const auto wallet = saved.substr(saved.find("walletUserData="));
    SetClipboardText(wallet.substr(0, wallet.find(';') + 1));
    Use("Progress/Load progress");
    ReachNextMap();
    EXPECT_EQ(Owned("currency_crystals"), crystals) << "one record is the save of a new game";
}

TEST_F(MainCheats, GoalsAreCompletedOneByOneAndAllAtOnce) {
    Launch();
    Use("Game/Open Tiles in Sector");
    tester->Run(1);
    Use("Goals/Set First Goal Completed");
    auto running = [&] { return State("goals")["running"].GetItems(); };
    ASSERT_FALSE(running().empty());
    EXPECT_EQ(running()[0]["complete"].AsBool(), true);
    Use("Goals/Done current goals");
    for (auto& goal : running()) EXPECT_EQ(goal["complete"].AsBool(), true);
    Refuses("Goals/Set First Goal Completed");
    const auto total = State("goals")["total"].AsInteger();
    Use("Goals/Complete first goal");
    EXPECT_EQ(State("goals")["finished"].AsInteger(), 1);
    Use("Goals/Complete all goals");
    EXPECT_EQ(State("goals")["finished"].AsInteger(), total);
    Refuses("Goals/Complete first goal");
}

TEST_F(TreasureCheats, TheDigIsTakenToAnyState) {
    Launch();
    EXPECT_EQ(Use("Game Event Info/LostTreasures"), "LostTreasures is unlocked on sector 2");
    Refuses("LostTreasures/Complete current excavation stage");
    Refuses("LostTreasures/Complete all goals");
    OpenSectors(2);
    Tap("Close");
    SkipTime(3600);
    EXPECT_THAT(Use("Game Event Info/LostTreasures"),
                AllOf(StartsWith("LostTreasures\nEnds in 02 d. "), HasSubstr("\nCurrent Day: 1\nEvent Number: 0")));
    EXPECT_EQ(Pickaxes(), 0);
    Use("LostTreasures/Complete current milestone");
    EXPECT_EQ(Pickaxes(), 0);
    EXPECT_TRUE(Get<LostTreasuresMilestoneService>().IsReadyToClaim(0));
    EXPECT_FALSE(Get<LostTreasuresMilestoneService>().IsReadyToClaim(1));

    auto& chain = *Get<LostTreasuresGoalsService>().Chain();
    auto& first = *chain.FirstGoal();
    Use("LostTreasures/Complete current goal stage");
    tester->Run(0.1f);
    EXPECT_TRUE(first.IsClaimable());
    EXPECT_EQ(first.Progress(), first.Target());
    Use("LostTreasures/Complete all goals");
    for (auto& goal : std::vector(chain.CurrentGoals()))
        while (chain.IsRunning(*goal) && !goal->IsCompleted())
            ASSERT_TRUE(chain.TryClaim(*goal).IsDone()) << goal->Id();

    const auto stage = OfDig("stage");
    Use("LostTreasures/Complete current excavation stage");
    EXPECT_EQ(OfDig("stage"), stage + 1);
}

TEST_F(MainCheats, ThePassAdvancesByStages) {
    PlayOnly(BattlePassConstants::EVENT_ID);
    Launch();
    for (auto* row : {"Start Coin Pass", "Complete One Stage"}) Refuses(fmt::format("BattlePass/{}", row));
    OpenSectors(5);
    auto& pass = Get<ActiveBattlePassState>();
    const int stages = Get<BattlePassConfigProvider>().Table().StageCount();
    const int first = pass.Standing().completedStages;
    Use("BattlePass/Complete One Stage");
    EXPECT_EQ(pass.Standing().completedStages, first + 1);
    pass.AddProgress(1);
    Use("BattlePass/Complete All Stages");
    EXPECT_EQ(pass.Standing().completedStages, stages);
    const int ready = pass.CycledStage().readyToClaimCount;
    Use("BattlePass/Complete One Stage");
    EXPECT_EQ(pass.CycledStage().readyToClaimCount, ready + 1);
    EXPECT_EQ(pass.CycledStage().stageProgress, 0);
    Use("BattlePass/Start Coin Pass");
    EXPECT_EQ(pass.Standing().completedStages, first);
}

TEST_F(MainCheats, QuestsAndTheSeaChartAreCompletedForTheirOwnersToPay) {
    PlayOnly(SecretsOfTheSeaEvent::ID);
    Launch();
    EXPECT_EQ(Use("SecretsOfTheSea/Config"), "SoS is not enabled");
    OpenSectors(20);
    EXPECT_EQ(Use("SecretsOfTheSea/Config"), "Config Id: 0");
    Use("SecretsOfTheSea/Complete all goals");
    EXPECT_EQ(Get<SecretsOfTheSeaEvent>().Grid().ready, SecretsOfTheSeaGrid::all);

    Use("Game/Open Tiles in Sector");
    tester->Run(1);
    auto& daily = Get<DailyRewardsFeature>();
    EXPECT_EQ(Use("DailyRewards/DailyQuest index"), "DailyQuest index: 0");
    const int ready = daily.dailyQuestsManager.ReadyToCollectQuestsCount();
    Use("DailyRewards/Complete current daily quest");
    EXPECT_EQ(daily.dailyQuestsManager.ReadyToCollectQuestsCount(), ready + 1);
    Use("DailyRewards/Complete all daily quests");
    Use("DailyRewards/Complete all weekly quests");
    EXPECT_TRUE(daily.dailyQuestsManager.AreAllQuestsCompleted());
    EXPECT_TRUE(daily.weeklyQuestsManager.AreAllQuestsCompleted());
    Refuses("DailyRewards/Complete current weekly quest");
}

TEST_F(MainCheats, TheVillageHasItsRowsOnceItIsOpen) {
    Launch();
    Refuses("Hub/Set Hammers");
    Do("open_hub");
    EXPECT_EQ(Use("Hub/Set Hammers +"), "3000");
    auto& townHall = Get<HubBuildingService>().townHall;
    Use("Hub/Set Hammers 0");
    const int level = townHall.Level();
    Use("Hub/Upgrade building");
    EXPECT_EQ(townHall.Level(), level + 1);
    while (!townHall.IsMaxLevel()) Use("Hub/Upgrade building");
    Refuses("Hub/Upgrade building");

    auto& advisors = Get<HubAdvisorFeature>();
    auto& monk = *advisors.TryGetItemByKey(IdToGuidConverter::GetGuid("advisor_monk"));
    Use(fmt::format("Hub/Select item {}", monk.settings.title));
    Use("Inventory/Set amount 80");
    EXPECT_EQ(monk.cards.Count(), 80) << "the last choice of either group counts";
    EXPECT_EQ(Use("Hub/Set amount -"), "30");
    EXPECT_EQ(Use("Hub/Set amount -"), "0");
    Use("Hub/Max all advisors");
    for (auto& advisor : advisors.Items()) EXPECT_TRUE(advisor.IsMaxLevel());
}

TEST_F(MainCheats, ItemsAreGivenTakenAndRaisedToTheirTop) {
    Launch();
    auto& inventory = Get<InventoryFeature>();
    auto& item = inventory.Items().front();
    for (bool isOwned : {true, false, true}) {
        Use(fmt::format("Inventory/{} {}", item.settings.title, isOwned ? 1 : 0));
        EXPECT_EQ(item.Level(), isOwned ? 1 : 0);
    }
    Use("Inventory/Max all items");
    for (auto& each : inventory.Items()) EXPECT_TRUE(each.IsMaxLevel() || each.upgradeInfo.isInfinite);
}

TEST_F(MainCheats, ABuildingThatWasTappedIsDamagedPointByPoint) {
    Launch();
    Refuses("Game/Damage Building");
    Use("Game/Open Tiles in Sector");
    auto* mine = From(Get<Buildings>().All()).FirstOrDefault([](auto& building) {
        return building.open && building.Type() == BuildingTypes::Mine;
    });
    auto tap = [&](Hex hex) {
        Get<Navigator>().CloseAll();
        Get<DragCamera>().MoveCameraToHex(hex);
        tester->Run(0.5f);
        tester->Tap(Get<DragCamera>().MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex)).point);
        tester->Run(0.5f);
    };
    tap(mine->hex);
    Use("Game/Damage Building");
    Use("Game/Damage Building");
    EXPECT_EQ(Get<BuildingDestructionInfo>().TryGetDestructionPoints(*mine), 2);

    Use("Game/Boost speed 10");
    EXPECT_FLOAT_EQ(mine->connectable.transferInterval, 0.025f);
}

TEST_F(MainCheats, VersionsOfTheConfigurationComeFromThePublisher) {
    LocalServer publisher(
        R"({"Versions": [{"Version": "1.12.0.7"}, {"Version": "1.12.0.8"}], "runtime": {"segment": 7}})");
    const auto file = content.Path() / "Settings/Publisher.json";
    auto settings = *Json::Parse(*ReadFile(file));
    settings.Set("configurationService", publisher.Address());
    settings.Set("applicationVersion", "1.12.0");
    std::ofstream(file) << settings.Write();
    Launch();
    EXPECT_EQ(Use("RemoteConfig/Versions"), "Config: 1.12.0.7");
    EXPECT_EQ(Use("RemoteConfig/Select Version"), "1.12.0.7");
    const auto isListed = [&] {
        return std::ranges::any_of(publisher.Requests(),
                                   [](auto& request) { return request.starts_with("GET /debug/configs/"); });
    };
    EXPECT_TRUE(application->loop.RunUntil(isListed)) << "who sees the row finds all versions when he opens it";
    tester->Run(0.1f);
    Use("RemoteConfig/Select Version 1.12.0.8");
    const auto isAsked = [&] {
        return std::ranges::any_of(publisher.Requests(), [](const std::string& request) {
            return request.starts_with("POST /debug/bind-config/") && request.find("version=1.12.0.8") != request.npos;
        });
    };
    EXPECT_TRUE(application->loop.RunUntil(isAsked));
}

TEST_F(MainCheats, SectorNumbersStandOverTheMapOnce) {
    Launch();
    Use("Camera/Show sector number");
    const auto isThere = [&](int sector) {
        return application->stage.Root().TryFind(fmt::format("sector {}", sector));
    };
    auto* first = isThere(1);
    ASSERT_TRUE(first);
    EXPECT_EQ(first->Get<Text>().text, "1");
    EXPECT_TRUE(isThere(Get<MapSectors>().MaxSector()));
    auto& canvas = *first->Parent()->Parent();
    const auto count = canvas.Children().size();
    Use("Camera/Show sector number");
    EXPECT_EQ(canvas.Children().size(), count);
}

}  // namespace
}  // namespace mapwright
