#include "features/level_features/map_chests/MapChestFeature.h"
#include "features/offers/OfferedGame.h"
#include "features/offers/ui/OfferInfoWindow.h"
#include "features/offers/ui/OfferWindowController.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/WindowKit.h"
#include "world/map/Map.h"

namespace mapwright {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

class OfferWindows : public OfferedGame {
protected:
    // Starts the offer, and waits until its window's close button has come.
    void Present(std::string_view name) {
        ASSERT_TRUE(TryStart(name));
        Run(2);
    }
    void SellTheCapForCrystals() {
        config.offersData = R"({"offer": [{"offerId": "mapwright_offer_legendary_cap", "offerBuyType": "InGame",
            "offerType": "LegendaryPack", "resources": [{"resourcesId": "currency_stars", "count": 5}]}]})";
        config.inGameInAppInfoJson = R"({"inGameInAppInfos": [{"productId": "mapwright_offer_legendary_cap",
            "offlinePriceString": {"amount": 600, "currency": "currency_crystals"}}]})";
    }
};

TEST_F(OfferWindows, AnOfferOpensWaitsInTheHudAndIsTakenOnce) {
    Start();
    Do("window SettingsWindow");
    Present("_saw");
    EXPECT_EQ(TopWindow(), "SettingsWindow");
    EXPECT_THAT(InHud(), IsEmpty());
    Tap("Close", 2);
    EXPECT_EQ(TextOf("Title"), "Carpenter's pack");
    EXPECT_EQ(TextOf("Profit/Percent"), "175%");
    EXPECT_EQ(TextOf("Card/Timer/Time"), "2h 59m");
    EXPECT_EQ(TextOf("Preview[0]/Bonus"), "x3");
    EXPECT_THAT(told.Take(), Contains(HasSubstr("iap_offer mapwright_offer_rare_universal 2 0 MainWindow")));
    Tap("Close");
    EXPECT_EQ(TopWindow(), "OfferPackWindow") << "nobody leaves it by accident";
    Run(0.5f);
    Tap("Close");

    Tap("LeftHudItem");
    EXPECT_THAT(told.Take(), Contains(HasSubstr("iap_offer mapwright_offer_rare_universal 1 0 MainWindow")));
    DoubleTap("Buy");
    Run(3);
    EXPECT_EQ(TopWindow(), "MainRewardWindow");
    DoubleTap("Close");
    Run(1);
    EXPECT_EQ(TopWindow(), "");
    EXPECT_EQ(Item("item_saw").cards.Count(), 75);
    EXPECT_EQ(Held("currency_stars"), 300);
    EXPECT_THAT(InHud(), IsEmpty());
}

TEST_F(OfferWindows, EachTypeShowsOnlyWhatItHas) {
    Start();
    Present("start_skip_ticket");
    EXPECT_FALSE(Sees("Card/Timer") || Sees("Previews"));
    Tap("Info");
    EXPECT_EQ(TextOf("SingleCard[0]/Count"), "x150") << "the first resource takes the card's row";
    EXPECT_FALSE(Sees("SingleCard[0]/Bonus") || Sees("OfferInfoWindow/Timer"));
    PassHours(3);
    EXPECT_EQ(TopWindow(), "OfferInfoWindow");
    Get<Navigator>().CloseAll();

    Present("epic_skip_ticket");
    EXPECT_TRUE(Sees("Card/Timer"));
    EXPECT_FALSE(Sees("Info"));
}

TEST_F(OfferWindows, TheInfoListsTheRarestFirstWithWhatItWouldBecome) {
    Start();
    Present("_saw");
    Tap("Info");
    EXPECT_EQ(TextOf("MultiCard[0]/Name"), "Chisel");
    EXPECT_EQ(TextOf("MultiCard[1]/Count"), "x75");
    EXPECT_EQ(TextOf("MultiCard[1]/Current"), "x1");
    EXPECT_EQ(TextOf("MultiCard[1]/Increased"), "x3");
    EXPECT_EQ(TextOf("OfferInfoWindow/Resource[0]/Count"), "x300");
    Do("item_level item_saw 3");
    Run(0.1f);
    EXPECT_EQ(TextOf("MultiCard[1]/Count"), "x100");
}

TEST_F(OfferWindows, AnOfferThatEndsClosesItsTwoWindowsAndNoOther) {
    Start();
    Present("_saw");
    Tap("Close");
    Do("window SettingsWindow");
    Scope scope;
    scope.Start(Get<Navigator>().Show<IOfferPackWindow>(OfferPackData{Info("_saw")->offerId, "test", true}));
    Run(1);
    Do("stop_offer legendary_cap");
    EXPECT_EQ(TopWindow(), "OfferPackWindow");
    Tap("Info");
    PassHours(3);
    EXPECT_EQ(TopWindow(), "SettingsWindow");
}

TEST_F(OfferWindows, AnOfferThatIsTakenOrSeenWhileItWaitsDoesNotOpenAgain) {
    Start();
    TryStart("_cap");
    Do("buy_offer legendary_cap");
    Run(3);
    Tap("Close", 2);
    EXPECT_EQ(TopWindow(), "");
    EXPECT_THAT(InHud(), IsEmpty());

    TryStart("_saw");
    Scope scope;
    scope.Start([](OfferWindowController& windows) -> Flow<> {
        co_await windows.ShowLastCreatedOffer("test", true);
    }(Get<OfferWindowController>()));
    Run(2);
    Tap("Close", 2);
    EXPECT_EQ(TopWindow(), "");
    EXPECT_THAT(InHud(), ElementsAre("saw"));
}

TEST_F(OfferWindows, ChestsOnTheMapBringCardsForItsGoodsAndThenTheLiveOffersInTurn) {
    config.mapChestRewards = R"({"instantiationInterval": 9999, "rewards": [{"ChestType": "offer"}]})";
    config.totalCountOffers = 1;
    Start();
    auto& chests = Get<MapChestFeature>();
    const auto hex = From(Get<Map>().Tiles()).FirstOrDefault([](auto& tile) { return tile.Free(); })->hex;
    for (auto* window : {"OfferPackWindow", "NoAdsWindow", "OfferPackWindow"}) {
        chests.CreateChest(hex);
        chests.Take(hex);
        Run(5);
        EXPECT_EQ(TopWindow(), window);
        EXPECT_TRUE(chests.Find(hex));
        Tap("Close", 2);
        EXPECT_FALSE(chests.Find(hex));
        EXPECT_EQ(TopWindow(), "");
    }
    EXPECT_THAT(InHud(), ElementsAre("saw"));
    EXPECT_THAT(told.Take(), Contains(HasSubstr("iap_offer mapwright_offer_rare_universal 1 0 MapChestPopup")));
}

TEST_F(OfferWindows, WhatLeavesAFullColumnLivesOnUntilItsClockRings) {
    config.totalCountOffers = 9;
    Start();
    for (auto* name : {"start_skip_ticket", "_cap", "_saw", "_fish"}) {
        Present(name);
        Tap("Close");
    }
    EXPECT_THAT(InHud(), ElementsAre("ticket", "saw", "fish"));
    EXPECT_THAT(Live(), ElementsAre("ticket", "cap", "saw", "fish"));
    PassHours(12);
    EXPECT_THAT(Live(), ElementsAre("ticket"));
}

TEST_F(OfferWindows, APackThatCostsTooMuchIsGreyAndStaysOpenWithAHint) {
    SellTheCapForCrystals();
    Start();
    Present("_cap");
    auto isGrey = [this] { return game->tester.Find("Buy").Get<Shape>().muted; };
    EXPECT_TRUE(isGrey());
    Tap("Buy", 0.3f);
    EXPECT_THAT(game->tester.Tree(), HasSubstr(Localized("not_enough_currency")));
    Do("grant currency_crystals 600");
    Run(0.1f);
    EXPECT_FALSE(isGrey());
    PassHours(1);
    EXPECT_EQ(TopWindow(), "") << "it still follows its offer";
}

TEST_F(OfferWindows, WhereOneOpensADayItIsOneThatThePlayerCanPay) {
    SellTheCapForCrystals();
    config.hoursBetweenOffers = 20;
    Start();
    Present("_cap");
    EXPECT_EQ(TopWindow(), "");
    EXPECT_THAT(InHud(), ElementsAre("cap"));
    Do("grant currency_crystals 600");
    Run(2);
    EXPECT_EQ(TopWindow(), "OfferPackWindow");
}

TEST_F(OfferWindows, TheEndOfAdsIsTakenFromTheHud) {
    Start();
    Get<GameStateDataLayer>()->isNoAdsButtonAvailable = true;
    Run(1);
    Tap("NoAdsHudButton", 3.4f);
    EXPECT_EQ(game->tester.Find("NoAdsWindow").Find("Close").place.scale, Vec2()) << "it comes last";
    EXPECT_EQ(TextOf("Line1/Description"), "No ads");
    EXPECT_EQ(TextOf("Line2/Description"), "Crystals +500");
    EXPECT_EQ(TextOf("Line3/Description"), "Skip tickets +10");
    EXPECT_THAT(told.Take(), Contains(HasSubstr("iap_offer mapwright_offer_no_ads 1 0 NoAdsWindow")));
    Run(1);
    Tap("Close");
    Tap("NoAdsHudButton", 3.4f);
    DoubleTap("Buy");
    Run(3);
    Tap("Close");
    EXPECT_EQ(TopWindow(), "");
    EXPECT_EQ(Held("currency_crystals"), 500);
    EXPECT_FALSE(ads.IsInterstitialEnable);
    EXPECT_FALSE(Sees("NoAdsHudButton"));
    EXPECT_THAT(Offers().SavedOffersBetweenSession(), IsEmpty());
}

}  // namespace
}  // namespace mapwright
