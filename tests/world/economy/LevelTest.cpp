#include "SmallLevel.h"
#include "engine/base/Log.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

class LevelTest : public testing::Test, protected SmallLevel {
protected:
    // Opens hexes until no more can be opened, and returns how many that were.
    static int OpenAll(LevelWithoutWindow& level) {
        int opened = 0;
        for (bool again = true; again;) {
            again = false;
            for (Hex hex : level.GetMap().GetHexesForSector(level.Get<MapSectors>().Current()))
                if (level.Get<OpenHexCommand>().TryOpenHex(hex) == Refusal::None) again = ++opened;
        }
        return opened;
    }
};

TEST_F(LevelTest, HexesAreBoughtOneByOneBesideOpenOnes) {
    auto& level = Load();
    auto& open = level.Get<OpenHexCommand>();
    EXPECT_EQ(open.Check({-4, 0}), Refusal::NotAvailable) << "too far";
    EXPECT_EQ(open.Check({3, 0}), Refusal::NotAvailable) << "in a locked sector";
    EXPECT_EQ(open.TryOpenHex({0, 0}), Refusal::NotAvailable) << "open already";
    std::vector<Hex> heard;
    auto opened = level.GetMap().Opened.Connect([&](Hex hex) { heard.push_back(hex); });
    EXPECT_EQ(open.TryOpenHex({-3, 0}), Refusal::None);
    EXPECT_EQ(level.Coins(), 1000 - (2 + 2 * 19));
    EXPECT_EQ(open.TryOpenHex({-4, 0}), Refusal::None);
    EXPECT_THAT(heard, ElementsAre(Hex(-3, 0), Hex(-4, 0)));
    level.Get<WalletService>().Coin().Set(3);
    int blinked = 0;
    auto refused = level.Get<Signals>().Get<ClickHexWithoutPurchaseSignal>().Connect([&] { ++blinked; });
    EXPECT_EQ(open.TryOpenHex({-5, 0}), Refusal::NotEnoughCurrency);
    EXPECT_EQ(std::pair(level.Coins(), blinked), std::pair(Amount{3}, 1));
}

TEST_F(LevelTest, TheNextSectorIsSoldOnceTheOneBeforeIsComplete) {
    Place("Forest", {4, 0});
    auto& level = Load();
    auto& unlock = level.Get<TryUnlockSectorCommand>();
    auto& coin = level.Get<WalletService>().Coin();
    auto& forest = *level.At({4, 0}).generator;
    coin.Set(1'000'000);
    EXPECT_EQ(unlock.TryUnlockSector(2), Refusal::NotAvailable);
    EXPECT_GT(OpenAll(level), 40);
    EXPECT_FALSE(forest.started);
    coin.Set(249);
    EXPECT_EQ(unlock.TryUnlockSector(2), Refusal::NotEnoughCurrency);
    coin.Set(251);
    std::vector<int> told;
    auto features = unlock.OnSectorUnlocked.Connect([&](int sector) { told.push_back(sector); });
    EXPECT_EQ(unlock.TryUnlockSector(2), Refusal::None);
    EXPECT_EQ(unlock.TryUnlockSector(2), Refusal::NotAvailable) << "no second payment";
    EXPECT_EQ(level.Coins(), 1);
    EXPECT_THAT(told, ElementsAre(2));
    EXPECT_TRUE(forest.started);
    EXPECT_EQ(level.Get<OpenHexCommand>().Check({3, 0}), Refusal::NotEnoughCurrency);
    EXPECT_EQ(level.Get<ITilePriceCalculationService>().CalculateNextTilePrice(level.GetMap().At({3, 0})).amount, 100);
}

TEST_F(LevelTest, TheGameAsksForARatingOnceARunInPlaceOfAnAd) {
    for (auto& tile : map.tiles)
        if (tile.q > 3) tile.sector = 3;
    sectorPrices = R"([{}, {"sectorOpenPrice": 1}, {"sectorOpenPrice": 1}])";
    config.showRateUsAfterRegion = 0;
    for (auto* run : {"first run", "second run"}) {
        auto& level = Load();
        auto& unlock = level.Get<TryUnlockSectorCommand>();
        std::vector<std::string> shown;
        unlock.showRateUs = [&] { return shown.emplace_back("question"), true; };
        unlock.showInterstitial = [&](KeptText) {
            shown.emplace_back("ad");
            return []() -> Flow<> { co_return; }();
        };
        for (int sector : {2, 3}) EXPECT_EQ(unlock.TryUnlockSector(sector, UnlockMode::Force), Refusal::None) << run;
        EXPECT_THAT(shown, ElementsAre("question", "ad")) << run;
        level.Get<MapComposer>().FinishLevel();
    }
}

TEST_F(LevelTest, EverythingIsThereAgainNextTime) {
    Place("Forest", {-2, 0});
    Place("Warehouse", {0, 0});
    Place("City", {2, 0});
    map.warehousesData.emplace_back().resourcesOnInit = {Goods("planks", 5), Goods("gravel", 1)};
    {
        auto& level = Load();
        level.Get<ConnectionsService>().Create(level.At({-2, 0}), level.At({0, 0}));
        EXPECT_EQ(level.Get<UpgradeBuildingCommand>().TryUpgradeBuilding(level.At({-2, 0})), Refusal::None);
        EXPECT_EQ(level.Get<OpenHexCommand>().TryOpenHex({-3, 0}), Refusal::None);
        level.Play(20);
    }
    auto& level = Load();
    auto& warehouse = level.At({0, 0});
    auto forest = level.At({-2, 0}).id;
    EXPECT_EQ(warehouse.FindByResource("planks")->Count(), 5) << "the first goods come once";
    EXPECT_NEAR(static_cast<double>(warehouse.FindByResource("wood")->Sources().AmountOf(forest)), 19, 2);
    EXPECT_EQ(level.At({-2, 0}).level, 2);
    EXPECT_TRUE(level.GetMap().At({-3, 0}).open);
    EXPECT_TRUE(level.Get<ConnectionsService>().HasConnection(level.At({-2, 0}), warehouse));
    EXPECT_EQ(level.Coins(), 1000 - 100 - (2 + 2 * 19));
    level.Play(5);
    EXPECT_GT(warehouse.FindByResource("wood")->Count(), 20);
}

TEST_F(LevelTest, WhoPlaysALevelThatIsLaidOutAnewKeepsAsManyHexes) {
    for (Hex hex : {Hex(-3, 0), Hex(-4, 0), Hex(-5, 0)}) Load().Get<OpenHexCommand>().OpenHexForFree(hex);
    for (auto& tile : map.tiles)
        if (tile.q == -3) tile.sector = 2;
    std::erase_if(map.tiles, [](auto& tile) { return tile.q < -3; });
    Log::Capture log;
    for (auto* time : {"at once", "and from then on"}) {
        auto& land = Load().GetMap();
        EXPECT_EQ(land.OpenCount(), 22) << time;
        EXPECT_EQ(land.OpenCount(2), 0) << time;
    }
}

TEST_F(LevelTest, ALineToClosedLandWaitsUntilThatIsOpen) {
    Place("Forest", {-2, 0});
    Place("City", {2, 0});
    const auto put = [&](int sector) {
        for (auto& tile : map.tiles)
            if (tile.q == 2) tile.sector = sector;
    };
    const auto hasLine = [&] { return Load().Get<ConnectionsService>().AllConnections().size() == 1; };
    auto draw = [&]() -> ConnectionsService& {
        auto& level = Load();
        level.Get<ConnectionsService>().Create(level.At({-2, 0}), level.At({2, 0}));
        return level.Get<ConnectionsService>();
    };
    draw();
    Log::Capture log;
    put(2);
    EXPECT_FALSE(hasLine());
    EXPECT_FALSE(hasLine());
    put(1);
    EXPECT_TRUE(hasLine());

    put(2);
    auto& lines = draw();
    lines.Break(lines.AllConnections().front()->id);
    put(1);
    EXPECT_FALSE(hasLine()) << "the player has removed it";
}

TEST_F(LevelTest, AFinishedLevelStartsAfresh) {
    {
        auto& level = Load();
        EXPECT_EQ(level.Get<OpenHexCommand>().TryOpenHex({-3, 0}), Refusal::None);
        level.Get<MapComposer>().FinishLevel();
    }
    EXPECT_FALSE(Load().GetMap().At({-3, 0}).open);
    EXPECT_EQ(Load().Coins(), 1000);
}

TEST_F(LevelTest, AQuestIsPaidOnceAndComesBackAfterMoreHexes) {
    Place("City", {1, 0});
    AddQuest({0, 0}, {.tasks = {Goods("wood", 4), Goods("planks", 1)},
                      .awards = {Goods(Constants::UserResource::COIN, 1), Goods(Constants::UserResource::CRYSTAL, 1)},
                      .repeatOpenHexesCount = 2});
    AddQuest({-1, 0}, {.lockBySector = 2});
    auto& level = Load();
    auto& quests = level.Get<MapQuestsFeature>();
    EXPECT_EQ(level.Get<Buildings>().TryGetBuilding({-1, 0}), nullptr) << "waits for its sector";
    EXPECT_FALSE(level.GetMap().At({-1, 0}).Free()) << "and keeps its hex";

    auto& camp = level.At({0, 0});
    camp.FindByResource("wood")->Add(4);
    EXPECT_EQ(quests.TryCollectQuest(camp), Refusal::NotAvailable);
    int ready = 0;
    auto completed = quests.OnMapQuestComplete.Connect([&] { ++ready; });
    camp.FindByResource("planks")->Add(1);
    EXPECT_EQ(ready, 1);
    EXPECT_EQ(quests.TryCollectQuest(camp), Refusal::None);
    EXPECT_EQ(quests.TryCollectQuest(camp), Refusal::NotAvailable);
    EXPECT_EQ(level.Coins(), 1000 + 80) << "twice what (4 x 5 + 20) bring in a city";
    EXPECT_EQ(level.Get<WalletService>().GetAmount(Constants::UserResource::CRYSTAL), 2);

    auto& hexes = level.Get<OpenHexCommand>();
    hexes.OpenHexForFree({-3, 0});
    EXPECT_EQ(level.Get<Buildings>().TryGetBuilding({0, 0}), nullptr);
    hexes.OpenHexForFree({-4, 0});
    ASSERT_NE(level.Get<Buildings>().TryGetBuilding({0, 0}), nullptr);
    EXPECT_TRUE(camp.storages[0]->Empty());
}

TEST_F(LevelTest, AQuestIsCollectedAlsoWhereTheLevelNowAsksForLess) {
    AddQuest({0, 0}, {.tasks = {Goods("wood", 10)}});
    Load().At({0, 0}).FindByResource("wood")->Add(9);
    map.questsData.front().tasks = {Goods("wood", 8)};
    auto& level = Load();
    EXPECT_EQ(level.At({0, 0}).FindByResource("wood")->Count(), 9);
    EXPECT_EQ(level.Get<MapQuestsFeature>().TryCollectQuest(level.At({0, 0})), Refusal::None);
}

TEST_F(LevelTest, AQuestComesBackAfterItsTimeAlsoWhenTheGameWasClosed) {
    AddQuest({0, 0}, {.repeatInterval = 30});
    {
        auto& level = Load();
        level.Play(100);
        EXPECT_EQ(level.Get<MapQuestsFeature>().TryCollectQuest(level.At({0, 0})), Refusal::None);
        level.Play(10);
    }
    auto& level = Load();
    level.Play(15);
    EXPECT_EQ(level.Get<Buildings>().TryGetBuilding({0, 0}), nullptr);
    level.Play(20);
    EXPECT_NE(level.Get<Buildings>().TryGetBuilding({0, 0}), nullptr);
}

TEST_F(LevelTest, TheRocketTakesItsDeliveriesInTurn) {
    Place("Forest", {1, 0});
    Place("Rocket", {0, 0});
    goals = R"({"goalInfos": [{"id": 1, "type": "OpenAllHexes"},
                              {"id": 2, "type": "SendNResourcesToRocket", "resourceType": "wood", "targetValueN": "3"},
                              {"id": 3, "type": "SendNResourcesToRocket", "resourceType": "planks", "targetValueN": 2}]})";
    {
        auto& level = Load();
        auto& rocket = level.Get<GoalBuilding>();
        level.Get<ConnectionsService>().Create(level.At({1, 0}), level.At({0, 0}));
        level.Play(30);
        EXPECT_EQ(rocket.CurrentTaskIndex(), 1);
        EXPECT_TRUE(level.Get<ConnectionsService>().AllConnections().empty());
        level.At({0, 0}).FindByResource("planks")->Add(1);
    }
    auto& level = Load();
    auto& rocket = level.Get<GoalBuilding>();
    EXPECT_EQ(rocket.GetCurrentTask(), (PriceAward{"planks", 2}));
    level.At({0, 0}).FindByResource("planks")->Add(1);
    EXPECT_TRUE(rocket.IsCompleted());
    EXPECT_TRUE(level.At({0, 0}).storages.empty());
}

}  // namespace
}  // namespace mapwright
