#include "SmallGame.h"
#include "engine/base/Log.h"
#include "services/wrapper/AnalyticsManager.h"
#include "world/economy/IProductItems.h"
#include "world/economy/MapQuestsFeature.h"
#include "world/economy/UpgradeBuildingCommand.h"
#include "world/levels/SceneManagerService.h"

namespace mapwright {
namespace {

class RealEconomyTest : public testing::Test, protected SmallGame {};

TEST_F(RealEconomyTest, ASaveLosesNoGoodsThatAreOnTheirWay) {
    const Hex warehouse{-2, 0}, city{2, 0};
    Place("Warehouse", warehouse);
    Place("City", city);
    Start();
    At(warehouse).FindByResource("planks")->Set(20);
    DrawLine(warehouse, city);
    const Amount coins = Get<WalletService>().Coin().Count();
    Play(6);
    ASSERT_GT(Get<ConnectionsService>().FlyingResources().size(), 5u);

    Get<SceneManagerService>().RestartCurrentScene();
    Play(1);
    ASSERT_TRUE(ReachMap(game->application));
    EXPECT_EQ(At(warehouse).FindByResource("planks")->Count(), 0) << "they fly on from where they were";
    Play(30);
    EXPECT_EQ(Get<WalletService>().Coin().Count(), coins + 20 * 20);
}

TEST_F(RealEconomyTest, AMineThatGotItsGoodsBackRestsAboveItsLimit) {
    Place("Forest", {0, 0});
    Start();
    auto& stock = *At({0, 0}).generator->out;
    stock.SetLimit(10);
    stock.Set(13);
    Play(30);
    EXPECT_LE(stock.Count(), 14);
}

TEST_F(RealEconomyTest, AnalyticsHearOfTheUpgradesOfProducers) {
    struct Cards : IProductItems {
        std::optional<Item> FindItemOfProduct(ResourceId product) override {
            return product == "wood" ? item : std::nullopt;
        }
        bool AreItemsOffered() const override { return true; }
        std::optional<Item> item;
    } cards;
    std::vector kinds(settings.buildings.All().begin(), settings.buildings.All().end());
    kinds[0].title = "forest";
    kinds[0].levels.push_back(kinds[0].levels.back());
    settings.buildings = Catalogue<BuildingsSettings::BuildingData>(kinds);
    const Hex forest{-2, 0}, city{2, 0};
    Place("Forest", forest);
    Place("City", city);
    Start([&](Container& scene) { scene.Give<IProductItems>(cards); });
    ToldAnalytics told;
    told.Listen(Get<AnalyticsManager>());

    game->tester.Tap(game->PointOf(forest));
    Play(0.4f);
    game->tester.Tap("UpgradeButton");
    cards.item = {"Axe", "Resource", "Forest", 4, 9};
    auto& upgrades = Get<UpgradeBuildingCommand>();
    ASSERT_EQ(upgrades.TryUpgradeBuilding(At(forest), UpgradePayment::Free), Refusal::None);
    At(city).FindByResource("planks")->Add(100);
    ASSERT_EQ(upgrades.TryUpgradeBuilding(At(city)), Refusal::None);
    auto lines = told.Take();
    std::erase_if(lines, [](auto& line) { return !line.starts_with("trackEvent building_upgrade "); });
    EXPECT_THAT(lines, testing::ElementsAre(
                           R"(trackEvent building_upgrade 2 0 forest {"soft_price":"100",)"
                           R"("item_name":"-","item_type":"-","production_type":"-","continent_name":"Small"})",
                           R"(trackEvent building_upgrade 3 4 forest {"soft_price":"0","item_name":"Axe",)"
                           R"("item_type":"Resource","production_type":"Forest","continent_name":"Small"})"));
}

TEST_F(RealEconomyTest, AWaitingQuestCapturesTheIncomeOfItsActivation) {
    config.questGpmBonusCoefficient = 1;
    AddQuest({1, 0}, {.tasks = {Goods("wood", 10)},
                      .awards = {Goods(Constants::UserResource::COIN, 1)},
                      .lockBySector = 1,
                      .openHexesCountAfterUnlockSector = 20});
    Place("City", {-2, 0});
    Start([](Container& scene) { scene.Get<GameStateDataLayer>()->gpm = 60; });
    ASSERT_EQ(Get<GpmService>().Gpm(), 60u);
    Get<GameStateDataLayer>()->gpm = 6000;
    Get<OpenHexCommand>().OpenHexForFree({-3, 0});
    EXPECT_EQ(Get<MapQuestsFeature>().Find(At({1, 0}))->awards.at(0).amount, 6100);
}

TEST_F(RealEconomyTest, AMistakeInTheirSequenceCostsRequestsNoCrystals) {
    config.questCrystalRewardSequence = "[5, 5";
    AddQuest({1, 0}, {.tasks = {Goods("wood", 10)}, .awards = {Goods(Constants::UserResource::CRYSTAL, 1)}});
    Log::Capture log;
    Start();
    EXPECT_EQ(Get<MapQuestsFeature>().Find(At({1, 0}))->awards.at(0).amount, 2) << "the shipped sequence's first";
    EXPECT_TRUE(log.Contains("questCrystalRewardSequence"));
}

}  // namespace
}  // namespace mapwright
