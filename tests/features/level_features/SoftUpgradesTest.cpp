#include <set>

#include "SmallGame.h"
#include "app/CaptureWithoutWindow.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "features/level_features/map_coins/MapCoinsFeature.h"
#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "features/level_features/soft_upgrades/ui/SoftUpgradeWindow.h"
#include "services/core/ids/ContentNames.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {
namespace {

using namespace testing;
using Constants::UserResource::CRYSTAL;

constexpr Hex forest{-1, 0}, sawmill{0, 1}, warehouse{1, -1}, city{1, 0};

class SoftUpgradesTest : public Test, public SmallGame {
protected:
    SoftUpgradesTest() {
        Place("Forest", forest);
        Place("Sawmill", sawmill);
        Place("Warehouse", warehouse);
        Place("City", city);
        softUpgrades = R"([
            {"id": 1, "type": "GeneratorSpeed", "resource": "wood", "x": 5, "price": 90},
            {"id": 2, "type": 4, "resource": "wood", "x": 10, "price": 100},
            {"id": 3, "type": "TradeBonusResource", "resource": "planks", "x": 50, "price": 7, "currencyGuid": "currency_crystals"},
            {"id": 4, "type": "WarehouseTransferSpeed", "x": 15, "price": 10},
            {"id": 5, "type": "ShipCapacityIncrease", "x": 20, "price": 10},
            {"id": 6, "type": "RailwayCapacityIncrease", "x": 30, "price": 10},
            {"id": 7, "type": "TradeBonusAll", "x": 40, "price": 10},
            {"id": 8, "type": "TradeBonusResource", "resource": "planks", "x": 25, "price": 5000}])";
    }

    static Refusal Buy(LevelWithoutWindow& level, int id) {
        return level.Get<SoftUpgradesService>().TryBuyItem({.id = id});
    }
    void OpenWindow() {
        game->tester.Tap("UpgradesButton");
        Play(0.5f);
    }
    Amount Coins() { return Get<WalletService>().Coin().Count(); }
};

TEST_F(SoftUpgradesTest, EachKindWorksAtOnceAndAgainAfterARestart) {
    constexpr Hex camp{-1, 1};
    AddQuest(camp, {.tasks = {Goods("planks", 10)}, .awards = {Goods(Constants::UserResource::COIN, 1)}});
    auto* level = &Load();
    level->Get<WalletService>().Accrue(PriceAward{CRYSTAL, 7}, "test");
    for (int id = 1; id <= 7; ++id) EXPECT_EQ(Buy(*level, id), Refusal::None) << id;
    EXPECT_EQ(Buy(*level, 1), Refusal::NotAvailable);
    EXPECT_EQ(Buy(*level, 8), Refusal::NotEnoughCurrency);

    for (int start = 0; start < 2; ++start, level = &Load()) {
        auto& bonuses = level->Get<EconomyBonuses>();
        auto& prices = level->Get<ResourcePriceCalculator>();
        EXPECT_EQ(level->Coins(), 1000 - 230);
        EXPECT_EQ(level->At(forest).generator->intervalSpeedBonus, 15);
        EXPECT_EQ(level->At(sawmill).generator->intervalSpeedBonus, 0);
        EXPECT_EQ(prices.CalculateAmountWithMaxCity("planks", {BuildingId::Unknown, 1}, 1), 30);
        EXPECT_EQ(prices.CalculateAmountWithMaxCity("wood", {BuildingId::Unknown, 1}, 1), 5);
        EXPECT_EQ(bonuses.tradePercent({}), 40);
        EXPECT_FLOAT_EQ(level->At(warehouse).connectable.transferInterval, 0.25f * 0.85f);
        EXPECT_EQ(bonuses.shipCapacityPercent, 20);
        EXPECT_EQ(bonuses.railwayCapacityPercent, 30);
        EXPECT_EQ(level->Get<MapQuestsFeature>().Find(level->At(camp))->awards.at(0).amount, start == 0 ? 400 : 600)
            << "a request pays by what is bought at each start";
    }
}

TEST_F(SoftUpgradesTest, ABuildingThatOpensLaterIsAsFastAsTheOthers) {
    constexpr Hex closed{-3, 0};
    Place("Forest", closed);
    auto& level = Load();
    ASSERT_EQ(Buy(level, 1), Refusal::None);
    level.Get<OpenHexCommand>().OpenHexForFree(closed);
    EXPECT_EQ(level.At(closed).generator->intervalSpeedBonus, level.At(forest).generator->intervalSpeedBonus);
}

TEST_F(SoftUpgradesTest, TheSameLevelBeginsAgainWithoutThem) {
    auto& level = Load();
    ASSERT_EQ(Buy(level, 1), Refusal::None);
    level.Get<SoftUpgradesService>().SetNextItemsFree(1);
    level.Get<MapComposer>().FinishLevel();
    auto& upgrades = Load().Get<SoftUpgradesService>();
    EXPECT_EQ(upgrades.BoughtCount(), 0);
    EXPECT_FALSE(upgrades.IsItemFree(2));
}

TEST_F(SoftUpgradesTest, GiftsPassOverWhatIsBoughtFreeOrSoldForCrystals) {
    auto* level = &Load();
    ASSERT_EQ(Buy(*level, 1), Refusal::None);
    level->Get<SoftUpgradesService>().SetNextItemsFree(1);
    level->Get<SoftUpgradesService>().SetNextItemsFree(1);
    level = &Load();
    auto& upgrades = level->Get<SoftUpgradesService>();
    for (int id = 1; id <= 5; ++id) EXPECT_EQ(upgrades.IsItemFree(id), id == 2 || id == 4) << id;

    int told = 0;
    const auto listening = upgrades.FreeUpgradeAdded.Connect([&](int count) { told = count; });
    upgrades.SetNextItemsFree(9);
    EXPECT_EQ(told, 9);
    std::vector<Amount> paid;
    const auto payments = level->Get<Signals>().Get<WithdrawCurrencySignal>().Connect(
        [&](auto& payment) { paid.push_back(payment.amount); });
    EXPECT_EQ(Buy(*level, 8), Refusal::None);
    EXPECT_THAT(paid, ElementsAre(0)) << "a gift is told like a payment";
    EXPECT_EQ(level->Coins(), 910);
    EXPECT_FALSE(upgrades.IsItemFree(8));
}

TEST_F(SoftUpgradesTest, StagesAreBoughtOneByOneAndNoIntervalEndsAtNothing) {
    softUpgrades =
        R"([{"id": 1, "type": "GeneratorSpeed", "resource": "wood", "x": [5, 10, 120], "price": [100, 250, 600]},
                       {"id": 2, "type": "WarehouseTransferSpeed", "x": 100, "price": 0}])";
    auto& level = Load();
    for (int bonus : {5, 10}) {
        EXPECT_EQ(Buy(level, 1), Refusal::None);
        EXPECT_EQ(level.At(forest).generator->intervalSpeedBonus, bonus);
    }
    EXPECT_EQ(level.Coins(), 650);
    EXPECT_TRUE(Buy(level, 1).IsDone() && Buy(level, 2).IsDone());
    EXPECT_TRUE(level.Get<SoftUpgradesService>().GetNotBoughtUpgrades().empty());
    EXPECT_GT(level.At(forest).generator->CalculateInterval(0), 0);
    EXPECT_GT(level.At(warehouse).connectable.transferInterval, 0);
}

TEST(SoftUpgradeCatalogue, ATunedListReplacesTheFileAndBadOnesCostALogLine) {
    TemporaryFolder folder;
    folder.Write("assets/Own.json", R"([{"id": 1, "x": 1, "price": 5}, {"id": 2, "x": 1, "price": 7},
        {"id": 3, "x": 1, "price": 7, "currencyGuid": "currency_crystals"}, {"id": 4, "x": 1, "price": 4000000000}])");
    const Files files(folder.Path() / "data", folder.Path() / "assets");
    const std::vector<Amount> own{8, 10, 7, 6'000'000'000};
    const struct {
        std::string tuned, address;
        std::vector<Amount> prices;
        std::string complaint;
    } cases[] = {
        {"", "Assets/Own.json", own},
        {R"({"Other": []})", "Assets/Own.json", own},
        {R"({"Mine": [{"id": 1, "x": 1, "price": 100}]})", "Assets/Own.json", {150}},
        {R"({"Mine": [)", "Assets/Own.json", own, "can't be read"},
        {R"({"Mine": [{"id": 1, "x": 1, "price": []}, {"id": 2, "type": 99, "x": 1, "price": 2},
                      {"id": 3, "x": 1, "price": 2}, {"id": 3, "x": 1, "price": 4}]})",
         "",
         {3},
         "needs an id"},
        {"", "Assets/Missing.json", {}, "LevelUpgradeItem not find"},
    };
    for (auto& [tuned, address, prices, complaint] : cases) {
        SCOPED_TRACE(tuned + address);
        std::optional<Log::Capture> log;
        if (!complaint.empty()) log.emplace();
        std::vector<Amount> found;
        for (auto& item : SoftUpgradeCatalogue::Load({"Mine", tuned, address, "gold", 1.5f}, files).items)
            found.push_back(item.Price());
        EXPECT_EQ(found, prices);
        EXPECT_TRUE(!log || log->Contains(complaint));
    }
}

// Returns all that an upgrade could change for a player who owns every hex: intervals, prices, loads and coins.
std::vector<double> EconomyOf(LevelWithoutWindow& level) {
    std::vector<double> figures;
    auto& bonuses = level.Get<EconomyBonuses>();
    std::set<BuildingTypes> types;
    for (auto& building : level.Get<Buildings>().All()) {
        types.insert(building.Type());
        figures.push_back(building.connectable.transferInterval);
        if (!building.generator) continue;
        figures.push_back(building.generator->CalculateInterval(0));
        figures.push_back(static_cast<double>(level.Get<ResourcePriceCalculator>().CalculateAmountWithMaxCity(
            building.data->producedResource, {building.id, 1}, 1)));
    }
    figures.push_back(types.contains(BuildingTypes::Port) ? bonuses.shipCapacityPercent : 0);
    figures.push_back(types.contains(BuildingTypes::RailroadStation) ? bonuses.railwayCapacityPercent : 0);
    Random::Seed(1);
    figures.push_back(level.Get<IMapCoinRules>().CalculateAward(1'000'000));
    return figures;
}

void ExpectThatEachUpgradeWorks(LevelWithoutWindow& level) {
    auto& map = level.GetMap();
    for (auto& tile : map.Tiles()) {
        map.SetOpen(tile.hex, true);
        map.SetOwner(tile.hex, CtConstants::Global::PLAYER_ID);
    }
    auto& upgrades = level.Get<SoftUpgradesService>();
    ASSERT_GE(upgrades.AllUpgrades().size(), 10u);
    for (auto& item : upgrades.AllUpgrades()) {
        level.Get<WalletService>().Accrue(PriceAward{item.currencyId, 1'000'000'000'000}, "test");
        while (!item.IsBought()) {
            const auto before = EconomyOf(level);
            ASSERT_TRUE(upgrades.TryBuyItem(item).IsDone());
            EXPECT_NE(EconomyOf(level), before)
                << NameOf(item.type) << " " << item.id << ", stage " << item.currentStage;
        }
    }
}

TEST(SoftUpgradeCatalogue, WhatIsOnSaleChangesSomethingOnItsLevel) {
    TemporaryFolder folder;
    const Files files(folder.Path());
    const auto levels = GameSettings::Load(files).levels;
    for (auto& data : levels.mainLevels) {
        SCOPED_TRACE(data.name);
        TemporaryFolder ownFolder;
        LevelWithoutWindow level(data.name, Files(ownFolder.Path()));
        auto& upgrades = level.Get<SoftUpgradesService>().AllUpgrades();
        EXPECT_TRUE(std::ranges::is_partitioned(upgrades, std::not_fn(&SoftUpgradeItem::CostsCrystals)))
            << "who buys for coins has those for crystals under his finger";
        EXPECT_TRUE(data.name != "Level 1" || upgrades.front().Price() <= 75);
        ExpectThatEachUpgradeWorks(level);
    }
    for (auto& data : levels.ctLevels) {
        SCOPED_TRACE(data.name);
        TemporaryFolder ownFolder;
        CaptureWithoutWindow level(data.name, Files(ownFolder.Path()), 0);
        ExpectThatEachUpgradeWorks(level);
        for (auto& building : level.Get<Buildings>().All())
            EXPECT_TRUE(!building.generator ||
                        level.Get<SoftUpgradesService>().GetTradeBonusForResource(building.data->producedResource) > 0)
                << building.data->title << " has no upgrade";
    }
}

TEST_F(SoftUpgradesTest, ARowIsBoughtOnceAndTheNextOneTakesItsPlace) {
    Start();
    EXPECT_TRUE(game->tester.CanSee("UpgradesButton/Badge"));
    OpenWindow();
    EXPECT_EQ(TextOf("Upgrade[0]/Bonus"), "Time -5%");
    auto& anchors = Get<Anchors>();
    const auto first = anchors.Find(SoftUpgradeAnchors::FIRST_BUY_BUTTON);
    ASSERT_TRUE(first);
    const Vec2 point = first->StagePoint();
    game->tester.Tap(point);
    first->Get<Button>().Click();
    EXPECT_EQ(Coins(), 910);
    EXPECT_EQ(std::ranges::count(sounds.played, "buy_upgrade"), 1);

    Play(0.4f);
    EXPECT_NEAR(anchors.Find(SoftUpgradeAnchors::FIRST_BUY_BUTTON)->StagePoint().y, point.y, 1);
    game->tester.Tap(point);
    EXPECT_EQ(Coins(), 810);
    EXPECT_EQ(At(forest).generator->intervalSpeedBonus, 15);

    // The next upgrade costs crystals.
    auto& crystals = *Get<WalletService>().TryGetStorage(CRYSTAL);
    crystals.Set(7);
    for (int tap = 0; tap < 4; ++tap) {
        Play(0.45f);
        game->tester.Tap(point);
    }
    EXPECT_EQ(crystals.Count(), 7) << "for a finger that buys on";
    Play(1);
    game->tester.Tap(point);
    EXPECT_EQ(crystals.Count(), 0);
}

TEST_F(SoftUpgradesTest, WhatOnlyCrystalsCanPayComesIntoSight) {
    Start();
    auto& crystals = *Get<WalletService>().TryGetStorage(CRYSTAL);
    Get<WalletService>().Coin().Set(0);
    crystals.Set(7);
    Play(0.1f);
    EXPECT_TRUE(game->tester.CanSee("UpgradesButton/Badge"));
    OpenWindow();
    game->tester.Tap("Upgrade[1]/Buy");
    EXPECT_EQ(crystals.Count(), 0);
}

TEST_F(SoftUpgradesTest, TheLastRowIsAGiftAndLeavesTheWindowEmpty) {
    softUpgrades = R"([{"id": 1, "type": "MapCoin", "x": 5, "price": 5000},
                       {"id": 2, "type": "MapCoin", "x": 5, "price": 1, "currencyGuid": "shells"}])";
    Start();
    EXPECT_FALSE(game->tester.CanSee("UpgradesButton/Badge"));
    OpenWindow();
    game->tester.Tap("Upgrade[0]/Buy");
    Play(0.2f);
    EXPECT_TRUE(game->tester.CanSee("HintPopup"));

    Get<SoftUpgradesService>().SetNextItemsFree(1);
    Play(0.1f);
    EXPECT_EQ(TextOf("Upgrade[0]/Buy/Label"), "Free");
    game->tester.Tap("Upgrade[0]/Buy");
    EXPECT_TRUE(game->tester.CanSee("SoftUpgradeWindow/Empty"));
    EXPECT_EQ(Coins(), 1000);
}

TEST_F(SoftUpgradesTest, MissingCrystalsLeadToTheShop) {
    Start();
    OpenWindow();
    game->tester.Tap("Upgrade[2]/Buy");
    Play(0.5f);
    EXPECT_TRUE(Get<Navigator>().TryGetTopScreen<IShopWindow>());
    EXPECT_FALSE(Get<Navigator>().IsControllerActiveInHistory<SoftUpgradeWindow>());
}

TEST_F(SoftUpgradesTest, AProducersPopupCountsItsUpgradesAndLeadsToTheNext) {
    Start();
    Get<WalletService>().Accrue(PriceAward{CRYSTAL, 7}, "test");
    ASSERT_EQ(Get<SoftUpgradesService>().TryBuyItem({.id = 3}), Refusal::None);
    game->tester.Tap(game->PointOf(sawmill));
    Play(1);
    EXPECT_EQ(TextOf("PopupSoftUpgradesButton/Count"), "1/2");
    EXPECT_FALSE(game->tester.CanSee("PopupSoftUpgradesButton/Marker"));
    game->tester.Tap("PopupSoftUpgradesButton");
    Play(1);
    auto& list = game->tester.Find("SoftUpgradeWindow/Upgrades").Get<ScrollView>();
    EXPECT_GT(list.Offset().y, 0);
    EXPECT_NEAR(list.Offset().y, list.LastOffset().y, 1);
}

}  // namespace
}  // namespace mapwright
