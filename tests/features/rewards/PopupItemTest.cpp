#include "engine/widgets/Visuals.h"
#include "features/offers/catalogue/OfferSettingsProvider.h"
#include "features/rewards/RewardedGame.h"
#include "features/rewards/ui/ItemUpgradeWindow.h"
#include "shell/overlays/BuildingPopup.h"
#include "shell/ui/Navigator.h"
#include "shell/ui/ShopData.h"

namespace mapwright {
namespace {

using testing::HasSubstr;

using PopupItemTest = RewardedGame;

TEST_F(PopupItemTest, ABuildingStopsWhereItsCardDoesAndItsPopupLeadsToTheCard) {
    config.offersData = R"({"offer": [{"offerId": "without cards", "offerBuyType": "InStore"}]})";
    Start([](Container& scene) { scene.Bind<OfferSettingsProvider>(); });
    auto& finger = game->tester;
    auto& navigator = Get<Navigator>();
    auto& forest = *Get<Buildings>().TryGetBuilding({4, 8});
    Get<WalletService>().Coin().Set(1'000'000);
    finger.Run(6);
    auto tap = [&](auto what) {
        finger.Tap(what);
        finger.Run(0.5f);
    };
    auto label = [&] { return finger.Find("UpgradeButton").Find<Text>("Label").text; };
    auto canUpgrade = [&] { return LabelOf(forest, Get<MapEconomy>())->canUpgrade; };
    tap(game->PointOf(forest.hex));
    tap("UpgradeButton");
    tap("UpgradeButton");
    EXPECT_THAT(label(), HasSubstr("Find this item"));
    EXPECT_FALSE(finger.CanSee("AdsButton"));
    EXPECT_FALSE(canUpgrade());
    EXPECT_NE(Get<UpgradeBuildingCommand>().TryUpgradeBuilding(forest, UpgradePayment::Free), Refusal::None);

    Run("grant item_saw 35");
    tap("UpgradeButton");
    EXPECT_EQ(forest.level, 3);
    ASSERT_TRUE(navigator.TryGetTopScreen<ItemUpgradeWindow>());
    Run("upgrade_item item_saw");
    navigator.CloseAll();
    finger.Run(0.5f);
    EXPECT_TRUE(canUpgrade());

    tap(game->PointOf(forest.hex));
    EXPECT_THAT(finger.Find("PopupItemButton").Find<Text>("Bonus").text, HasSubstr("x1.5"));
    tap("UpgradeButton");
    EXPECT_EQ(forest.level, 4);
    EXPECT_THAT(label(), HasSubstr("Needs item level 5"));
    EXPECT_THAT(tracked, testing::Contains(testing::AllOf(
                             HasSubstr("building_upgrade 4 1 forest"),
                             HasSubstr(R"("item_name":"Saw","item_type":"Saw","production_type":"Forest")"))));
    tap("PopupItemCard");
    EXPECT_TRUE(navigator.TryGetTopScreen<ItemUpgradeWindow>());
}

TEST_F(PopupItemTest, WhereAnOfferSellsTheCardABlockedUpgradeLeadsToThat) {
    Start();
    auto& finger = game->tester;
    auto& forest = *Get<Buildings>().TryGetBuilding({4, 8});
    Get<WalletService>().Coin().Set(1'000'000);
    finger.Run(6);
    finger.Tap(game->PointOf(forest.hex));
    for (int taps = 0; taps < 3; ++taps) {
        finger.Run(0.5f);
        finger.Tap("UpgradeButton");
    }
    finger.Run(0.5f);
    EXPECT_TRUE(Get<Navigator>().TryGetTopScreen<IOfferPackWindow>());
    EXPECT_THAT(tracked, testing::Contains(HasSubstr("iap_offer mapwright_offer_rare_universal 1 0 BuildingPopup")));

    Get<Navigator>().CloseAll();
    Run("grant item_saw 33");
    finger.Run(0.5f);
    finger.Tap(game->PointOf(forest.hex));
    finger.Run(0.5f);
    EXPECT_EQ(finger.Find("PopupItemButton/NotFound").Get<Text>().text, "33/35");
    Run("grant item_saw 2");
    finger.Tap("UpgradeButton");
    finger.Run(0.5f);
    EXPECT_TRUE(Get<Navigator>().TryGetTopScreen<ItemUpgradeWindow>()) << "who has the cards needs no offer";
}

}  // namespace
}  // namespace mapwright
