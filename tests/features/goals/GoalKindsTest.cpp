#include "GoalLists.h"
#include "SmallLevel.h"
#include "engine/base/Log.h"
#include "features/rewards/inventory/InventoryFeature.h"

namespace mapwright {
namespace {

using namespace GoalStrategy;

// Goals of any kind, in a chain where a completed goal can become incomplete again.
class GoalKindsTest : public testing::Test, public SmallLevel {
protected:
    static inline const Hex forest{0, 0}, sawmill{2, 0}, city{0, 2}, warehouse{-2, 0}, rocket{0, -2}, farForest{-3, 1},
        camp{2, -2};

    GoalKindsTest() {
        for (auto [kind, hex] : {std::pair{"Forest", forest},
                                 {"Sawmill", sawmill},
                                 {"City", city},
                                 {"Warehouse", warehouse},
                                 {"Rocket", rocket},
                                 {"Forest", farForest},
                                 {"Forest", {4, 0}}})
            Place(kind, hex);
    }
    void Start() { level = &Load(); }
    GoalItem& Watch(GoalInfo goal, std::string_view variant = {}) {
        auto& chain = chains.emplace_back(GoalChainPolicy{.variant = variant}, records.emplace_back(),
                                          Get<GoalChain::Services>());
        chain.Restart({std::move(goal)});
        return *chain.FirstGoal();
    }
    GoalItem& Watch(std::string_view type, Amount n = 0, std::string building = {}) {
        auto goal = TestGoal(1, type, n);
        goal.buildingNType = std::move(building);
        return Watch(goal);
    }
    template <class Service>
    Service& Get() {
        return level->Get<Service>();
    }
    void Open(Hex hex) { Get<OpenHexCommand>().OpenHexForFree(hex); }
    void OpenSector(int sector) {
        for (Hex hex : Get<Map>().GetHexesForSector(sector))
            if (!Get<Map>().At(hex).open) Open(hex);
    }
    void Connect(Hex from, Hex to) { Get<ConnectionsService>().Create(level->At(from), level->At(to)); }
    void Deliver(Hex to, ResourceId goods, Amount amount) { level->At(to).FindByResource(goods)->Add(amount); }

    LevelWithoutWindow* level = nullptr;
    std::deque<GoalChainRecord> records;
    std::deque<GoalChain> chains;
};

TEST_F(GoalKindsTest, EachCurrencyGoalSeesOnlyItsCurrencyAndItsDirection) {
    using namespace Constants::UserResource;
    Start();
    const std::pair<GoalItem&, std::string_view> expected[] = {
        {Watch(ACCUMULATE_N_COINS, 500), "300/500"}, {Watch(EARN_N_COIN, 100), "200/100 done"},
        {Watch(EARN_N_CRYSTALS, 30), "20/30"},       {Watch(SPEND_N_CRYSTALS, 30), "20/30"},
        {Watch(EARN_N_STARS, 9), "9/9 done"},        {Watch(SPEND_N_STARS, 9), "4/9"}};
    EXPECT_EQ(Shown(expected[0].first), "1000/500 done");
    auto& wallet = Get<WalletService>();
    for (auto [currency, gain, loss] : {std::tuple{COIN, 200, 900}, {CRYSTAL, 20, 30}, {STAR, 9, 4}}) {
        wallet.Accrue(PriceAward{currency, gain}, "test");
        wallet.Withdraw({currency, loss}, "test");
    }
    for (auto& [goal, shown] : expected) EXPECT_EQ(Shown(goal), shown) << goal.Info().type;
}

TEST_F(GoalKindsTest, GoalsAboutItemsAskForNoMoreThanTheItemsHaveLeft) {
    Start();
    auto sawLevel = TestGoal(1, UPGRADE_INVENTORY_ITEM_TO_N_LEVEL, 2);
    sawLevel.inventoryItemType = "item_saw";
    auto &saw = Watch(sawLevel), &any = Watch(UPGRADE_ANY_INVENTORY_ITEM_N_TIMES, 3);
    auto& inventory = Get<InventoryFeature>();
    for (auto* name : {"item_saw", "item_sickle", "item_saw"}) {
        EXPECT_FALSE(saw.IsCompleted() || any.IsCompleted());
        inventory.TryGetItemByKey(ReadableIds::FromReadable(name))->LevelUp();
    }
    EXPECT_EQ(Shown(saw), "2/2 done");
    EXPECT_EQ(Shown(any), "3/3 done");

    Amount starsLeft = 0;
    for (auto& item : inventory.Items()) {
        while (item.Level() < item.MaxLevel() - 1) item.LevelUp();
        starsLeft += item.LevelUpPrice();
    }
    EXPECT_EQ(Shown(Watch(UPGRADE_ANY_INVENTORY_ITEM_N_TIMES, 1)), "0/1");
    EXPECT_EQ(Shown(Watch(UPGRADE_ANY_INVENTORY_ITEM_N_TIMES, 2)), "2/2 done");
    EXPECT_FALSE(Watch(SPEND_N_STARS, starsLeft).IsCompleted());
    EXPECT_TRUE(Watch(SPEND_N_STARS, starsLeft + 1).IsCompleted());
}

TEST_F(GoalKindsTest, GoalsOfTheLandCountWhatIsOpenOrWhatIsNew) {
    Start();
    const auto first = Get<Map>().TileCount(1);
    auto &hexes = Watch(OPEN_N_HEXES, 2), &all = Watch(OPEN_ALL_HEXES), &sector = Watch(OPEN_ALL_HEXEX_IN_SECTOR, 1),
         &newSectors = Watch(OPEN_N_SECTORS, 1), &allSectors = Watch(OPEN_ALL_SECTORS),
         &forests = Watch(OPEN_BUILDING, 2, "Forest"), &newBuildings = Watch(OPEN_N_BUILDINGS, 2);
    EXPECT_EQ(Shown(forests), "1/2");
    Open({-3, 0});
    Open(farForest);
    EXPECT_EQ(Shown(hexes), "2/2 done");
    EXPECT_EQ(Shown(all), "21/91");
    EXPECT_EQ(Shown(sector), fmt::format("21/{}", first));
    EXPECT_EQ(Shown(forests), "2/2 done");
    EXPECT_EQ(Shown(newBuildings), "1/2");

    OpenSector(1);
    EXPECT_TRUE(sector.IsCompleted());
    EXPECT_EQ(Shown(allSectors), "1/2");
    ASSERT_TRUE(Get<TryUnlockSectorCommand>().TryUnlockSector(2, UnlockMode::Force).IsDone());
    EXPECT_EQ(Shown(newSectors), "1/1 done");
    EXPECT_EQ(Shown(allSectors), "2/2 done");
    EXPECT_FALSE(all.IsCompleted());
    OpenSector(2);
    EXPECT_EQ(Shown(all), "91/91 done");
    EXPECT_EQ(Shown(newBuildings), "2/2 done");
}

TEST_F(GoalKindsTest, GoalsOfTradeCountLinesDeliveriesAndSales) {
    Start();
    auto line = TestGoal(1, CONNECT_BUILDINGS, 1), planks = TestGoal(1, SELL_RESOURCE_N_TIMES_TO_CITY, 2);
    line.buildingNType = "Warehouse";
    line.buildingMType = "Forest";
    planks.resourceType = "planks";
    auto &joined = Watch(line), &sold = Watch(planks), &income = Watch(RECEIVE_CITY_INCOME, 40),
         &stored = Watch(SEND_TO_WAREHOUSE, 3);
    Deliver(city, "wood", 1);
    Deliver(warehouse, "planks", 1);
    Get<WalletService>().Coin().Add(1000);
    for (int i = 0; i < 2; ++i) Deliver(city, "planks", 1);
    EXPECT_EQ(Shown(sold), "2/2 done");
    EXPECT_EQ(Shown(income), "45/40 done");

    Connect(forest, sawmill);
    level->Play(10);
    EXPECT_EQ(Shown(joined), "0/1");
    EXPECT_EQ(Shown(stored), "0/3");
    Connect(forest, warehouse);
    EXPECT_EQ(Shown(joined), "1/1 done");
    level->Play(30);
    EXPECT_EQ(stored.Progress(), level->At(warehouse).FindByResource("wood")->Count());
    EXPECT_TRUE(stored.IsCompleted());
    Get<Buildings>().BreakBuildingConnections(level->At(warehouse));
    EXPECT_EQ(Shown(joined), "0/1");

    Log::Capture log;
    EXPECT_FALSE(Watch(CONNECT_BUILDINGS, 1, "Forest").IsCompleted());
    EXPECT_TRUE(log.Contains("Found empty building types."));
}

TEST_F(GoalKindsTest, TheRocketsGoalsFollowItsTasksOneAtATime) {
    goals = ListOf({RocketGoal(1, "wood", 10), RocketGoal(2, "wood", 20), RocketGoal(3, "planks", 5)});
    auto shown = [&] {
        std::string line;
        for (auto& goal : Get<GoalService>().Chain().CurrentGoals()) line += Shown(*goal) + ", ";
        return line;
    };
    Start();
    Deliver(rocket, "wood", 6);
    EXPECT_EQ(shown(), "6/10, 0/20, 0/5, ");
    Deliver(rocket, "wood", 4);
    Deliver(rocket, "wood", 12);
    EXPECT_EQ(shown(), "10/10 done, 12/20, 0/5, ");
    Start();
    EXPECT_EQ(shown(), "10/10 done, 12/20, 0/5, ");
    Deliver(rocket, "wood", 8);
    Deliver(rocket, "planks", 5);
    EXPECT_EQ(shown(), "10/10 done, 20/20 done, 5/5 done, ");
    EXPECT_EQ(Shown(Watch(RocketGoal(2, "wood", 20))), "20/20 done") << "one that starts late";
}

TEST_F(GoalKindsTest, TheRocketDoesNotAskForTheGoodsOfASkippedGoal) {
    goals = ListOf(
        {RocketGoal(1, "wood", 10), RocketGoal(2, "planks", 5), RocketGoal(3, "wood", 20), RocketGoal(4, "planks", 7)});
    Start();
    auto skip = [&](int id) {
        auto& chain = Get<GoalService>().Chain();
        chain.FinishGoal(*chain.FindRunning(id));
    };
    skip(2);
    skip(3);
    EXPECT_EQ(Get<GoalBuilding>().CurrentTaskIndex(), 0);
    Deliver(rocket, "wood", 10);
    EXPECT_EQ(Get<GoalBuilding>().CurrentTaskIndex(), 3);

    Start();
    Deliver(rocket, "planks", 2);
    EXPECT_EQ(Shown(*Get<GoalService>().Chain().FindRunning(4)), "2/7");
    skip(4);
    EXPECT_TRUE(Get<GoalBuilding>().IsCompleted());
}

TEST_F(GoalKindsTest, WhileNoTrainsRunTheRocketPassesNothingThatWasNotDelivered) {
    LevelGoalInfo list{
        {RocketGoal(1, "wood", 10), RocketGoal(2, "planks", 5), RocketGoal(3, "wood", 20), RocketGoal(4, "planks", 7)}};
    list.goalsByTrain = {2, 4};
    goals = WriteJson(list);
    Start();
    Deliver(rocket, "wood", 10);
    config.isRailroadFeatureEnabled = 0;
    Start();
    auto goal = [&](int id) -> GoalItem& { return *Get<GoalService>().Chain().FindRunning(id); };
    EXPECT_EQ(Shown(goal(3)), "0/20");
    Deliver(rocket, "wood", 20);
    EXPECT_TRUE(Get<GoalService>().Chain().TryClaim(goal(3)).IsDone());
    Start();
    EXPECT_EQ(RunningIds(Get<GoalService>().Chain()), std::vector{1}) << "the third has been paid";
    EXPECT_TRUE(Get<GoalBuilding>().IsCompleted());

    config.isRailroadFeatureEnabled = 1;
    Start();
    EXPECT_EQ(Shown(goal(1)), "10/10 done");
    EXPECT_EQ(Shown(goal(2)), "0/5");
    Deliver(rocket, "planks", 5);
    Deliver(rocket, "planks", 6);
    EXPECT_EQ(Shown(goal(4)), "6/7");
    EXPECT_EQ(Get<GoalService>().CompletedGoalsCount(), 1);
}

TEST_F(GoalKindsTest, AShorterListLeavesTheRocketToBeServed) {
    goals = ListOf({TestGoal(1), TestGoal(2), TestGoal(3), TestGoal(4), TestGoal(5), RocketGoal(6, "wood", 10),
                    RocketGoal(7, "planks", 5)});
    Start();
    for (int id : {1, 2, 3}) {
        auto& chain = Get<GoalService>().Chain();
        chain.FinishGoal(*chain.FindRunning(id));
    }
    goals = ListOf({TestGoal(1), RocketGoal(2, "wood", 10), RocketGoal(3, "planks", 5)});
    Log::Capture log;
    Start();
    EXPECT_EQ(RunningIds(Get<GoalService>().Chain()), (std::vector{2, 3}));
    EXPECT_FALSE(Get<GoalService>().IsNextLevelAvailable());
    Deliver(rocket, "wood", 10);
    Deliver(rocket, "planks", 5);
    for (int id : {2, 3}) {
        auto& chain = Get<GoalService>().Chain();
        EXPECT_TRUE(chain.TryClaim(*chain.FindRunning(id)).IsDone());
    }
    EXPECT_TRUE(Get<GoalService>().IsNextLevelAvailable());
}

TEST_F(GoalKindsTest, GoalsOfUpgradesCountLevelsOrOrders) {
    Start();
    auto sectorToTwo = TestGoal(1, UPGRADE_ALL_BUILDINGS_IN_N_SECTOR_TO_M_LEVEL, 1);
    sectorToTwo.targetValueM = 2;
    auto &highest = Watch(LEVEL_UP_BUILDING, 2, "Forest"), &orders = Watch(UPGRADE_N_BUILDINGS, 2),
         &cities = Watch(UPGRADE_CITY_N_TIMES, 1), &sector = Watch(sectorToTwo);
    EXPECT_EQ(Shown(highest), "1/2");
    EXPECT_EQ(Shown(Watch(LEVEL_UP_BUILDING, 2, "Port")), "0/2");
    auto& upgrades = Get<UpgradeBuildingCommand>();
    ASSERT_TRUE(upgrades.TryUpgradeBuilding(level->At(forest), UpgradePayment::Free).IsDone());
    EXPECT_EQ(Shown(highest), "2/2 done");
    EXPECT_EQ(Shown(cities), "0/1");
    EXPECT_EQ(Shown(sector), "1/3");

    Deliver(city, "planks", 10);
    ASSERT_TRUE(upgrades.TryUpgradeBuilding(level->At(city)).IsDone());
    EXPECT_EQ(Shown(cities), "1/1 done");
    for (Hex hex : {sawmill, farForest}) Get<Buildings>().LevelUp(level->At(hex));
    EXPECT_EQ(Shown(orders), "2/2 done");
    Get<Buildings>().LevelUpCustom(level->At(sawmill), 1);
    EXPECT_EQ(Shown(sector), "2/3 done");
}

TEST_F(GoalKindsTest, QuestsCountForTheWholeLevelOrSinceTheGoalBegan) {
    for (Hex hex : {camp, Hex{-2, 2}}) AddQuest(hex, {.tasks = {Goods("wood", 1)}});
    Start();
    auto collect = [&](Hex hex) {
        Deliver(hex, "wood", 1);
        ASSERT_TRUE(Get<MapQuestsFeature>().TryCollectQuest(level->At(hex)).IsDone());
    };
    collect(camp);
    auto &ofLevel = Watch(COMPLETE_N_QUESTS, 2), &since = Watch(TestGoal(1, COMPLETE_N_QUESTS, 2), sinceGoalBegan);
    collect({-2, 2});
    EXPECT_EQ(Shown(ofLevel), "2/2 done");
    EXPECT_EQ(Shown(since), "1/2");
}

}  // namespace
}  // namespace mapwright
