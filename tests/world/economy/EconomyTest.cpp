#include <numeric>

#include "SmallLevel.h"
#include "engine/base/Log.h"
#include "services/core/resources/KnownResources.h"
#include "world/economy/ChangeTransferIntervalCommand.h"
#include "world/economy/GameplaySignals.h"
#include "world/economy/GpmService.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

class EconomyTest : public testing::Test, protected SmallLevel {
protected:
    void Connect(LevelWithoutWindow& level, Hex from, Hex to) {
        level.Get<ConnectionsService>().Create(level.At(from), level.At(to));
    }
};

TEST_F(EconomyTest, AStorageTellsSignedChangesByProducerAndFullOnce) {
    ResourceStorage storage("wood", 5);
    std::vector<std::pair<Amount, BuildingId>> changes;
    int full = 0;
    auto changed = storage.AddedOrRemoved.Connect(
        [&](const StorageChange& change) { changes.emplace_back(change.amount, change.producer); });
    auto filled = storage.OnStorageFull.Connect([&] { ++full; });
    BuildingId a{1}, b{2};
    storage.Add(2, a);
    storage.Add(3, b);
    EXPECT_TRUE(storage.IsFull() && storage.IsFull());
    EXPECT_EQ(full, 1);
    storage.Remove(4);
    EXPECT_THAT(changes, ElementsAre(std::pair(2, a), std::pair(3, b), std::pair(-2, a), std::pair(-2, b)));
    EXPECT_EQ(storage.GetAndRemove(), (ResourceWithSource{b, 1}));
    EXPECT_TRUE(storage.Empty());

    storage.Enqueue(5);
    EXPECT_TRUE(storage.LimitReached());
    EXPECT_FALSE(storage.IsFull());
    storage.Set(7);
    EXPECT_EQ(storage.Sources().AmountOf(BuildingId::Unknown), 7);
    EXPECT_FALSE(storage.IsFull());

    Log::Capture log;
    storage.Add(-3);
    EXPECT_EQ(storage.Count(), 4);
    storage.Remove(9);
    EXPECT_EQ(storage.Count(), 0) << "nobody owes anything";
    EXPECT_TRUE(log.Contains("below zero"));
}

TEST_F(EconomyTest, AChainProducesCarriesAndSells) {
    Place("Forest", {-2, 0});
    Place("Sawmill", {0, 0});
    Place("City", {2, 0});
    auto& level = Load();
    auto &forest = level.At({-2, 0}), &sawmill = level.At({0, 0}), &city = level.At({2, 0});
    level.Play(10);
    EXPECT_EQ(forest.storages[0]->Count(), 1) << "a mine holds one unit until a line takes it";

    Connect(level, forest.hex, sawmill.hex);
    level.Play(60);
    EXPECT_NEAR(static_cast<double>(sawmill.storages.back()->Count()), 14, 1);
    EXPECT_EQ(sawmill.storages.back()->Sources().AmountOf(sawmill.id), sawmill.storages.back()->Count());

    auto coins = level.Coins();
    Connect(level, sawmill.hex, city.hex);
    level.Play(60);
    EXPECT_GE(level.Coins() - coins, 20 * 20);
    EXPECT_EQ(level.Get<Cities>().Find(city)->totalIncome, level.Coins() - coins);
    EXPECT_GT(level.Get<GpmService>().Gpm(), 0u);
}

TEST_F(EconomyTest, WorkGoesOnThroughVisitsOfASecond) {
    Place("Forest", {-2, 0});
    Place("City", {2, 0});
    auto* level = &Load();
    Connect(*level, {-2, 0}, {2, 0});
    const Amount coins = level->Coins();
    for (int visit = 0; visit < 60; ++visit, level = &Load()) level->Play(1);
    EXPECT_GT(level->Coins() - coins, 20 * 5) << "of the 30 logs that it makes in a minute";
}

TEST_F(EconomyTest, ProductionSpeedsUp) {
    struct {
        float base;
        int percent;
        float speed, backpack, seconds;
    } cases[] = {{10, 0, 1, 0, 10}, {10, 20, 1, 0, 8}, {10, 20, 2, 0, 4}, {10, 20, 1.5, 0.5, 4}, {10, 100, 1, 0, 0}};
    for (auto& [base, percent, speed, backpack, seconds] : cases) {
        ResourceGenerator generator{.baseInterval = base, .intervalSpeedBonus = percent, .speedMultiplier = speed};
        EXPECT_FLOAT_EQ(generator.CalculateInterval(backpack), seconds);
    }
}

TEST_F(EconomyTest, ABusyBuildingMakesAsManyAsItsPopupSays) {
    Place("Forest", {-2, 0});
    Place("City", {2, 0});
    auto& level = Load();
    auto& forest = level.At({-2, 0});
    forest.connectable.transferInterval = 0.05f;
    int made = 0;
    const auto counting = level.Get<Buildings>().Generated.Connect([&](auto&) { ++made; });
    Connect(level, forest.hex, {2, 0});
    for (float speed : {1.f, 3.7f, 9.f, 14.f}) {
        forest.generator->speedMultiplier = speed;
        made = 0;
        level.Play(100);
        const double promised = 100 / forest.generator->CalculateInterval(0);
        EXPECT_NEAR(made / promised, 1, 0.02) << speed;
    }
}

TEST_F(EconomyTest, ACityGrowsOnceItHasEarnedEnoughAndThenPaysMore) {
    Place("City", {0, 0});
    auto& level = Load();
    auto& city = level.At({0, 0});
    auto& upgrades = level.Get<UpgradeBuildingCommand>();
    auto& cities = level.Get<Cities>();
    int offers = 0;
    auto offered = cities.UpgradeAvailable.Connect([&] { ++offers; });
    EXPECT_EQ(cities.NextLevelTargetExchangeCount(city), 120) << "two digits of 123";
    city.FindByResource("wood")->Add(23);
    EXPECT_EQ(upgrades.TryUpgradeBuilding(city), Refusal::NotAvailable);
    city.FindByResource("wood")->Add(1);
    city.FindByResource("wood")->Add(1);
    EXPECT_EQ(offers, 1);
    EXPECT_EQ(level.Coins(), 1125);
    EXPECT_EQ(upgrades.TryUpgradeBuilding(city), Refusal::None);
    EXPECT_EQ(city.level, 2);
    EXPECT_EQ(cities.Find(city)->exchangeStorage->Count(), 0);
    EXPECT_EQ(upgrades.TryUpgradeBuilding(city), Refusal::NotAvailable);
    city.FindByResource("wood")->Add(1);
    EXPECT_EQ(level.Coins(), 1131);
}

TEST_F(EconomyTest, SalesMultiplyEveryBonus) {
    Place("Forest", {1, 0});
    Place("City", {0, 0});
    auto& level = Load();
    auto& bonuses = level.Get<EconomyBonuses>();
    auto& prices = level.Get<ResourcePriceCalculator>();
    auto& city = level.At({0, 0});
    auto forest = level.At({1, 0}).id;
    EXPECT_EQ(prices.CalculateAmount("wood", {forest, 3}, city, 1), 15);
    level.Get<Buildings>().LevelUp(city);
    bonuses.advisor = [&](BuildingId id) { return id == forest ? 1.5f : 1.f; };
    EXPECT_EQ(prices.CalculateAmount("wood", {forest, 3}, city, 1), 27);
    EXPECT_EQ(prices.CalculateAmount("wood", {BuildingId::Unknown, 3}, city, 1), 18);
    EXPECT_EQ(prices.CalculateAmountWithMaxCity("wood", {BuildingId::Unknown, 3}, 2), 36);
    Log::Capture log;
    EXPECT_EQ(prices.CalculateAmount("gravel", {forest, 3}, city, 10), 18);
    EXPECT_TRUE(log.Contains("Resource not find"));
}

TEST_F(EconomyTest, NobodyPaysForWhatTheySell) {
    Place("Forest", {1, 0});
    Place("City", {0, 0});
    auto& level = Load();
    const auto forest = level.At({1, 0}).id;
    auto wrongSign = [=](BuildingId id) { return id == forest ? -2.f : 1.f; };
    level.Get<EconomyBonuses>().advisor = wrongSign;
    level.At({0, 0}).FindByResource("wood")->Add(3, forest);
    EXPECT_EQ(level.Coins(), 1000);
}

TEST_F(EconomyTest, UpgradesCostMoreInLaterSectorsAndWithEveryOtherUpgrade) {
    struct {
        Amount authored;
        int sector, upgrades;
        float coefficient;
        Amount price;
    } cases[] = {{1234, 1, 3, 1, 1310}, {1000, 3, 5, 0.5, 1100}, {500, 4, 0, 0.5, 750}, {50'000'000'000, 1, 0, 1, 0}};
    Log::Capture log;  // the same save finds the land in another sector each time
    for (auto& [authored, sector, upgrades, coefficient, price] : cases) {
        BuildingsSettings::BuildingData forest{.guid = "Forest",
                                               .buildingTypes = BuildingTypes::Mine,
                                               .producedResource = "wood",
                                               .softUpgradeCoefficient = coefficient,
                                               .levels = {{}, {.price = {{"", authored}}}}};
        settings.buildings = Catalogue<BuildingsSettings::BuildingData>{{forest}};
        map.buildings.clear();
        Place("Forest", {0, 0});
        map.tiles[0].sector = sector;
        auto& level = Load();
        auto& prices = level.Get<BuildingUpgradePriceInfoProvider>();
        prices.Clear();
        for (int i = 0; i < upgrades; ++i) prices.CountUpgrade();
        auto found = prices.CalculateUpgradePriceForBuilding(level.Get<Buildings>().All().front()).amount;
        if (price)
            EXPECT_EQ(found, price);
        else
            EXPECT_GT(found, 49'000'000'000) << "beyond 32 bits";
    }
}

TEST_F(EconomyTest, NothingIsBoughtWithoutTheCoins) {
    Place("Forest", {0, 0});
    settings.levels.mainLevels[0].moneyOnStart = 150;
    auto& level = Load();
    auto& upgrades = level.Get<UpgradeBuildingCommand>();
    auto& forest = level.At({0, 0});
    level.Get<WalletService>().Coin().Set(99);
    EXPECT_EQ(upgrades.TryUpgradeBuilding(forest), Refusal::NotEnoughCurrency);
    EXPECT_EQ(std::pair(forest.level, level.Coins()), std::pair(1, Amount{99}));
    level.Get<WalletService>().Coin().Set(150);
    EXPECT_EQ(upgrades.TryUpgradeBuilding(forest), Refusal::None);
    EXPECT_EQ(std::pair(forest.level, level.Coins()), std::pair(2, Amount{50}));
    EXPECT_FLOAT_EQ(forest.generator->baseInterval, 1);
    EXPECT_EQ(upgrades.TryUpgradeBuilding(forest), Refusal::NotAvailable) << "there is no third level";

    auto& wallet = level.Get<WalletService>();
    EXPECT_FALSE(wallet.TryAccrue({Constants::UserResource::COIN, 0}, "test"));
    EXPECT_FALSE(wallet.TryAccrue({Constants::UserResource::COIN, -5}, "test"));
    EXPECT_EQ(wallet.Withdraw({Constants::UserResource::COIN, 70}, "test"), 50);
    EXPECT_EQ(wallet.AllStorages().size(), 22u);
    EXPECT_EQ(wallet.GetAmount(Constants::UserResource::LostTreasures::MULTIPLIER), 1);
}

TEST_F(EconomyTest, TheWalletHoldsAllCurrenciesAndNothingElse) {
    auto& wallet = Load().Get<WalletService>();
    for (auto& known : AllKnownResources())
        EXPECT_EQ(wallet.TryGetStorage(known.id) != nullptr, Constants::UserResource::IsGlobalResource(known.id))
            << known.id << ' ' << known.readableId;
}

TEST_F(EconomyTest, TransferIntervalsFollowBoosterAndUpgrades) {
    Place("Forest", {0, 0});
    Place("Warehouse", {1, 0});
    Place("City", {0, 1});
    auto& level = Load();
    auto& buildings = level.Get<Buildings>();
    EconomyBonuses bonuses{.speedBoost = 2, .warehouseTransferInterval = 0.2f};
    auto intervals = [&] {
        std::vector<float> all;
        for (auto& building : buildings.All()) all.push_back(building.connectable.transferInterval);
        return all;
    };
    ChangeTransferIntervals(buildings, bonuses);
    EXPECT_THAT(intervals(), ElementsAre(0.125f, 0.1f, 0.25f));
    AddCustomTransferInterval(level.At({1, 0}), 99);
    ChangeTransferIntervals(buildings, {});
    EXPECT_THAT(intervals(), ElementsAre(0.25f, 99, 0.25f));
    RemoveCustomTransferInterval(level.At({1, 0}), bonuses);
    EXPECT_THAT(intervals(), ElementsAre(0.25f, 0.1f, 0.25f));
}

class IncomeTest : public EconomyTest {
protected:
    IncomeTest() {
        Place("City", {0, 0});
        level = &Load();
    }

    // Wood is worth 5 coins.
    void Sell(int woodInTenSeconds, double minutes) {
        for (int i = 0; i < std::lround(6 * minutes); ++i) {
            level->At({0, 0}).FindByResource("wood")->Add(woodInTenSeconds);
            level->Play(10);
        }
    }
    Amount Income() { return static_cast<Amount>(level->Get<GpmService>().Gpm()); }

    LevelWithoutWindow* level = nullptr;
};

TEST_F(IncomeTest, IsTheMeanOfTheLastMinuteWithoutBoosts) {
    level->Play(0.1);
    Sell(2, 1);
    EXPECT_EQ(Income(), 60);
    Sell(4, 1. / 6);
    EXPECT_EQ(Income(), 70);
    EXPECT_GT(level->Get<GpmService>().GlobalGpm(), 0u);
    auto& bonuses = level->Get<EconomyBonuses>();
    bonuses.incomeBoost = [](auto&) { return 3.f; };
    Sell(4, 1. / 6);
    EXPECT_EQ(Income(), 80);
    bonuses.speedBoost = 2;
    Sell(4, 1. / 6);
    EXPECT_EQ(Income(), 80);
    level->Get<GpmService>().Reset();
    Sell(4, 1. / 6);
    EXPECT_EQ(Income(), 0);
}

TEST_F(IncomeTest, IsntSpoiledByAGlanceAtTheGame) {
    Sell(10, 10);
    const Amount before = Income();
    EXPECT_EQ(before, 300);
    level = &Load();
    level->Play(49);
    EXPECT_EQ(Income(), before);
    Sell(4, 1);
    EXPECT_LT(Income(), before) << "a whole minute tells the truth";
}

TEST_F(IncomeTest, IsNeverThatOfGoodsThatHadPiledUp) {
    Sell(10, 10);
    Sell(0, 10);
    EXPECT_EQ(Income(), 0);
    level = &Load();
    Sell(90, 1);
    EXPECT_THAT(Income(), testing::AllOf(testing::Gt(200), testing::Lt(400)));
    for (int visit = 0; visit < 30; ++visit) {
        level = &Load();
        Sell(1, 0.5);
    }
    EXPECT_LT(Income(), 50) << "nor does it last in short visits";
}

TEST_F(IncomeTest, FollowsWhatIsMadeWithinAMinute) {
    Place("Forest", {-2, 0});
    level = &Load();
    const auto connect = [&] { Connect(*level, {-2, 0}, {0, 0}); };
    level->Play(60);
    connect();
    level->Play(10);
    EXPECT_LT(Income(), 100) << "the goods of the first minute aren't sold in every ten seconds";
    level->Play(600);
    const auto before = static_cast<double>(Income());
    EXPECT_NEAR(before, 150, 10);
    level->Get<Buildings>().LevelUp(level->At({-2, 0}));
    level->Play(70);
    EXPECT_NEAR(static_cast<double>(Income()), 2 * before, 20) << "an upgrade counts at once";
    for (const double seconds : {12, 3, 25}) {
        level = &Load();
        level->Play(seconds);
        EXPECT_NEAR(static_cast<double>(Income()), 2 * before, 40) << "and through short visits";
    }
    level->Get<ConnectionsService>().BreakBuildingConnections(level->At({-2, 0}));
    level->Play(600);
    EXPECT_EQ(Income(), 0);
    connect();
    level->Play(60);
    EXPECT_NEAR(static_cast<double>(Income()), 2 * before, 60) << "and what had piled up doesn't";
}

TEST_F(IncomeTest, OfAFirstSaleIsntThatOfAFullStore) {
    Place("Forest", {-2, 0});
    Place("Warehouse", {-2, 2});
    level = &Load();
    Connect(*level, {-2, 0}, {-2, 2});
    level->Play(600);
    Connect(*level, {-2, 2}, {0, 0});
    for (int visit = 0; visit < 4; ++visit) {
        level->Play(30);
        EXPECT_THAT(Income(), testing::AllOf(testing::Ge(50), testing::Lt(200))) << "150 are made in a minute";
        level = &Load();
    }
}

TEST_F(IncomeTest, IsWhatIsMadeHoweverLongAStockSells) {
    Place("Forest", {-2, 0});
    level = &Load();
    Connect(*level, {-2, 0}, {0, 0});
    level->Play(660);
    const auto before = static_cast<double>(Income());
    for (const double seconds : {30., 7.})
        for (int visit = 0; visit < 40; ++visit) {
            level = &Load();
            level->At({0, 0}).FindByResource("wood")->Add(std::lround(2 * seconds));
            level->Play(seconds);
            EXPECT_THAT(static_cast<double>(Income()),
                        testing::AllOf(testing::Ge(0.9 * before), testing::Le(1.4 * before)))
                << "in visits of " << seconds << " seconds";
        }
    level->Get<Buildings>().LevelUp(level->At({-2, 0}));
    for (int visit = 0; visit < 40; ++visit) {
        level = &Load();
        level->Play(7);
    }
    EXPECT_GT(static_cast<double>(Income()), 1.6 * before)
        << "who makes more is paid more, however short his visits are";
}

TEST_F(IncomeTest, IsMeasuredInVisitsOfSeconds) {
    for (int visit = 0; visit < 12; ++visit) {
        level = &Load();
        level->Play(1);
        level->At({0, 0}).FindByResource("wood")->Add(3);
        level->Play(4);
    }
    EXPECT_NEAR(static_cast<double>(Income()), 180, 20);
}

TEST(PriceIncrement, GrowsWithTheLevels) {
    struct {
        int total, completed;
        float tile;
    } cases[] = {{1, 1, 1}, {2, 2, 1.2f * 1.2f}, {5, 5, 4.41f}, {7, 0, 1.2f * 2.504541f}};
    for (auto& [total, completed, tile] : cases) {
        PriceIncrementDataLayer increments(SmallLevel().config, Files(), {total, completed});
        EXPECT_FLOAT_EQ(increments.GetTilePriceIncrement(), tile);
        EXPECT_EQ(increments.GetSectorIndexPriceMultiplier(4), total < 3 ? 1 : 4);
    }
    auto config = SmallLevel().config;
    config.priceIncrementItemData = R"({"startLevelCoins": -3})";
    EXPECT_FLOAT_EQ(PriceIncrementDataLayer(config, Files(), {9, 0}).GetStartLevelCoins(), 1.2f);

    Log::Capture log;
    config.priceIncrementItemData = "{}";
    config.priceIncrementAdvisorData = "";
    EXPECT_FLOAT_EQ(PriceIncrementDataLayer(config, Files(), {5, 5}).GetTilePriceIncrement(), 4.41f);
    EXPECT_TRUE(log.Contains("priceIncrementItemData") && log.Contains("priceIncrementAdvisorData"));
    config.sectorIndexPriceMultiplierData = R"({"isEnable": 1, "coeff": )";
    EXPECT_EQ(PriceIncrementDataLayer(config, Files(), {5, 5}).GetSectorIndexPriceMultiplier(4), 4);
    EXPECT_TRUE(log.Contains("sectorIndexPriceMultiplierData"));
}

}  // namespace
}  // namespace mapwright
