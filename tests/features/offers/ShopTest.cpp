#include "features/offers/OfferedGame.h"
#include "features/rewards/ShopChestInfoProvider.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

constexpr auto noAds = "mapwright_offer_no_ads_skip_ticket", shepherd = "mapwright_offer_common_universal_sheep",
               starter = "mapwright_offer_start_skip_ticket", coinClock = "mapwright_offer_legendary_coinclock",
               starClock = "mapwright_offer_legendary_starclock";

class ShopTest : public OfferedGame {
protected:
    void Start() {
        OfferedGame::Start();
        Do("mute_offers 1");
    }
    void OpenShop() { Tap("ShopButton"); }
    void DoubleTap(const std::string& name) {
        game->tester.ScrollTo(name);
        OfferedGame::DoubleTap(name);
        Run(0.5f);
    }
    void CloseWindowsOverShop() {
        for (int tries = 0; tries < 5 && TopWindow() != "ShopWindow"; ++tries, Run(0.7f)) Get<Navigator>().Back();
    }
    Node& Find(const std::string& name) { return game->tester.Find(name); }
    bool IsInSight(const std::string& name) { return Sees(name) && IsShown(Find(name)); }
    void SetCrystals(Amount count) { Get<WalletService>().TryGetStorage(IdOf("currency_crystals"))->Set(count); }
    float Offset() { return Find("Scroller").Get<ScrollView>().Offset().y; }

    // The page's cells from the top: a pack by its id, any other cell by its layout.
    std::vector<std::string> Cells() {
        std::vector<std::string> names;
        for (auto& cell : Find("Scroller/Content").Children())
            if (cell->Active()) names.push_back(cell->Children().front()->name);
        return names;
    }

    Scope flows;
};

TEST_F(ShopTest, EveryOfferHasALookWhoseTextsAndPicturesExist) {
    Start();
    const Files files;
    for (auto& info : Get<OfferSettingsProvider>().Offers()) {
        SCOPED_TRACE(info.offerId);
        auto* visual = Get<VisualOfferSettings>().GetVisualData(info.offerId);
        ASSERT_TRUE(visual && visual->shopSettings);
        auto& look = *visual->shopSettings;
        EXPECT_NE(look.LocalisedHeader(), look.headerNameKey);
        EXPECT_THAT(Localized(look.descriptionKey, {"[", "]"}), testing::ContainsRegex(R"(\[.+\])"));
        EXPECT_TRUE(files.Read(look.mainImage, "test") && files.Read(look.background, "test"));
        if (RulesOf(info.offerType).priority == 0 || info.offerType == OfferType::NoAds) continue;
        ASSERT_TRUE(visual->popupSettings && visual->mainScreenOfferSettings) << "it can start, so it must show";
        EXPECT_TRUE(files.Read(visual->mainScreenOfferSettings->icon, "test"));
    }
}

TEST_F(ShopTest, ThePageHasTheLivePacksAndThenTheGroupsOfTheConfiguration) {
    config.shopGroup = "{'VisibleItems': ['Crystals', 'SkipTicket', 'Clocks', 'Chest']}";
    config.isSkipTicketEnable = 0;
    Start();
    OpenShop();
    ASSERT_TRUE(TryStart(shepherd));
    ASSERT_TRUE(TryStart(starter));
    Run(0.1f);
    EXPECT_THAT(Cells(), ElementsAre("ShopCellFooter", noAds, starter, shepherd, "ShopCellHeader", "ShopCurrencyCell",
                                     "ShopCellHeader", "ChestsShopCell"));
    const auto shows = [&](std::string pack, const char* part) { return Sees(pack + "/" + part); };
    EXPECT_FALSE(shows(noAds, "Timer") || shows(noAds, "Info") || shows(starter, "Timer") || shows(starter, "Glow"));
    EXPECT_TRUE(shows(starter, "Info") && shows(shepherd, "Timer") && shows(shepherd, "Glow"));
    EXPECT_EQ(TextOf(std::string(noAds) + "/Reward[0]/Amount"), "");
    EXPECT_EQ(TextOf(std::string(noAds) + "/Reward[1]/Amount"), "x500");

    Tap(std::string(shepherd) + "/Info");
    EXPECT_EQ(TopWindow(), "OfferInfoWindow");
    Tap("CurrencyContainer/Crystal");
    EXPECT_EQ(TopWindow(), "ShopWindow") << "nothing lies over the shelf";
}

TEST_F(ShopTest, OddConfigurationsStillGiveAShop) {
    config.shopGroup = "{'VisibleItems': ['Hats']}";
    config.show_all_offers = 1;
    config.offersData = R"({"offer": [
        {"offerId": "plain", "productOfferId": "one", "offerBuyType": "InStore"},
        {"offerId": "twin", "productOfferId": "one", "offerBuyType": "InStore"},
        {"offerId": "mapwright_coin_pack2", "offerBuyType": "InGame", "offerType": "SingleResource",
         "resources": [{"resourcesId": "currency_coins", "count": 500, "extraCount": 150}]},
        {"offerId": "mapwright_crystals_pack1", "productOfferId": "one", "offerBuyType": "InStore",
         "resources": [{"resourcesId": "currency_crystals", "count": 80}]}]})";
    Start();
    Log::Capture log;
    OpenShop();
    EXPECT_TRUE(log.Contains("shopGroup"));
    EXPECT_THAT(Cells(), ElementsAre("ShopCellFooter", "plain", "mapwright_coin_pack2", "ShopCellHeader",
                                     "ShopCurrencyCell", "ShopCellHeader", "ChestsShopCell", "ShopSkipTicketHeaderCell",
                                     "ShopDescriptionCell", "ShopCellHeader"));
    EXPECT_EQ(TextOf("ShopCurrencyCell/HeaderCount"), "500");
    EXPECT_EQ(TextOf("ShopCurrencyCell/Bonus"), "+150");
}

TEST_F(ShopTest, ThePlusOfABarLeadsToItsGroupAndAFingerStopsTheWay) {
    Start();
    Tap("Crystal/Plus", 1.5f);
    EXPECT_TRUE(IsInSight("mapwright_crystals_pack3"));
    EXPECT_THAT(told.Take(), Contains(testing::EndsWith("shop 1 0 MainWindow")));
    Tap("Coin/Plus", 1);
    EXPECT_NEAR(Find("mapwright_coin_pack2").StagePoint().y, Find("Scroller").StagePoint().y, 300);
    Tap("Close");

    Tap("ShopButton", 1);
    EXPECT_EQ(Offset(), 0);
    EXPECT_THAT(told.Take(), Contains(HasSubstr("iap_offer mapwright_crystals_pack3 1 0 ShopWindow")));
    Tap("Crystal/Plus", 0.1f);
    game->tester.Tap(Find("ShopWindow/Title").StagePoint());
    Run(1);
    EXPECT_GT(Offset(), 0);
    EXPECT_FALSE(IsInSight("mapwright_crystals_pack3"));
}

TEST_F(ShopTest, AShopThatIsHeldBackOpensOnceHoweverOftenThePlusWasTapped) {
    Start();
    auto lock = Get<Navigator>().Lock<>();
    for (auto* plus : {"Crystal/Plus", "Crystal/Plus", "Coin/Plus"}) Tap(plus);
    lock.reset();
    Run(1);
    EXPECT_EQ(TopWindow(), "ShopWindow");
    Tap("Close");
    EXPECT_EQ(TopWindow(), "");
}

TEST_F(ShopTest, ACoinPackCostsAFreeUnitFirstThenCrystalsAndThePageStaysWhereItIs) {
    Start();
    SetCrystals(60);
    Do("grant mapwright_coin_pack1 1");
    Tap("Coin/Plus", 1.5f);
    const std::string pack = "mapwright_coin_pack1/";
    const auto offset = Offset();
    const auto coins = Held("currency_coins"), gain = std::stol(TextOf(pack + "HeaderCount"));
    EXPECT_EQ(TextOf(pack + "Label"), "Free");
    EXPECT_EQ(TextOf(pack + "LeftToUse"), "1 left");
    EXPECT_TRUE(Sees(pack + "RedMarker") && !Sees(pack + "ButtonImage"));

    DoubleTap(pack + "Buy");
    EXPECT_EQ(Held("currency_crystals"), 60);
    EXPECT_EQ(Held("currency_coins"), coins + gain);
    EXPECT_EQ(TextOf(pack + "Label"), "50");
    Tap(pack + "Buy");
    EXPECT_EQ(Held("currency_crystals"), 60) << "who taps on after the last free one";

    Run(1.2f);
    Tap(pack + "Buy");
    EXPECT_EQ(Held("currency_crystals"), 10);
    EXPECT_TRUE(Find(pack + "Buy").Get<Shape>().muted);
    Tap(pack + "Buy");
    EXPECT_TRUE(Sees("HintPopup"));
    EXPECT_EQ(Held("currency_coins"), coins + 2 * gain);
    EXPECT_EQ(Offset(), offset);
    EXPECT_EQ(TopWindow(), "ShopWindow");
}

TEST_F(ShopTest, TicketsAreCountedInTheirHeaderAndTheirPurchaseIsReported) {
    Start();
    OpenShop();
    told.Take();
    Tap("mapwright_skip_ticket_pack2/Buy");
    EXPECT_EQ(TextOf("Owned"), "<sprite name=skipTicket> 30");
    EXPECT_THAT(told.Take(), Contains(HasSubstr("iap_offer mapwright_skip_ticket_pack2 1 0 ShopWindow")));
    Do("grant currency_skip_ticket 12470");
    EXPECT_EQ(TextOf("Owned"), "<sprite name=skipTicket> 12.5K");
}

TEST_F(ShopTest, TheLessonOfTheFirstTicketsHoldsBackNoChestThatIsPaidFor) {
    guides = OnlyGuides({"SkipTicketGuide"});
    Start();
    SetCrystals(1000);
    OpenShop();
    Tap("mapwright_skip_ticket_pack1/Buy");
    for (auto* button : {"EpicChest/BuyChest", "BuyFree", "BuyForAd"}) {
        SCOPED_TRACE(button);
        DoubleTap(button);
        EXPECT_EQ(TopWindow(), "ChestWindow");
        CloseWindowsOverShop();
    }
    EXPECT_EQ(Held("currency_crystals"), 650);
    EXPECT_EQ(Held("currency_skip_ticket"), 9);

    Tap("Close");
    EXPECT_EQ(TopWindow(), "SkipTicketDescriptionWindow");
}

TEST_F(ShopTest, APackLeavesThePageWhenItIsTakenOrEndsAndWhatIsLookedAtStays) {
    Start();
    OpenShop();
    ASSERT_TRUE(TryStart(shepherd));
    Run(0.5f);
    DoubleTap(std::string(noAds) + "/Buy");
    EXPECT_EQ(TopWindow(), "MainRewardWindow");
    CloseWindowsOverShop();
    EXPECT_THAT(Cells(), Not(Contains(noAds)));
    EXPECT_EQ(Item("item_sheep").cards.Count(), 0) << "the pack that moved up wasn't bought too";

    Tap("Coin/Plus", 1.5f);
    const auto place = Find("mapwright_coin_pack1").StagePoint().y;
    PassHours(2);
    EXPECT_THAT(Cells(), Not(Contains(shepherd)));
    EXPECT_NEAR(Find("mapwright_coin_pack1").StagePoint().y, place, 1);
}

TEST_F(ShopTest, ClocksAreSoldOnceThePlayerKnowsThemAndUntilTheyAreAtTheirTop) {
    config.shopGroup = "{'VisibleItems': ['Clocks']}";
    Start();
    const auto reopen = [&] {
        Get<Navigator>().CloseAll();
        Run(0.5f);
        OpenShop();
    };
    const auto raiseToTop = [&](std::string_view item) {
        Do(fmt::format("item_level {} {}", item, Item(item).MaxLevel()));
    };
    OpenShop();
    EXPECT_FALSE(Sees(coinClock));

    Get<GameStateDataLayer>()->isShopClocksOfferAvailable = true;
    reopen();
    Tap(std::string(starClock) + "/Buy");
    EXPECT_EQ(Item("item_stars_clock").cards.Count(), 5);

    raiseToTop("item_stars_clock");
    reopen();
    EXPECT_TRUE(Sees(coinClock) && !Sees(starClock));
    raiseToTop("item_coins_clock");
    reopen();
    EXPECT_FALSE(Sees("ShopCellHeader"));
}

TEST_F(ShopTest, TheCommonChestGoesFromFreeOverAnAdToCrystalsAndTheBadgeFollows) {
    Start();
    SetCrystals(70);
    EXPECT_TRUE(Sees("ShopButton/Badge"));
    OpenShop();
    EXPECT_THAT(told.Take(), Contains(HasSubstr("ad_rewarded_open_rare_chest")));
    int chests = 0;
    flows.Add(Get<ShopChestInfoProvider>().ChestTaken.Connect([&] { ++chests; }));

    EXPECT_TRUE(Sees("ShopCommonChestMarker"));
    DoubleTap("CommonChest/BuyFree");
    CloseWindowsOverShop();
    EXPECT_TRUE(Sees("ShopCommonChestMarker"));
    EXPECT_TRUE(Get<Anchors>().Find("common_chest_free_button")) << "a goal's hand still has a button to show";
    EXPECT_THAT(TextOf("CommonChest/Timer"), HasSubstr("23h"));

    ads.isAvailable = false;
    Tap("BuyForAd");
    EXPECT_TRUE(Sees("HintPopup"));
    ads.isAvailable = true;
    DoubleTap("BuyForAd");
    Offers().StopOffer(noAds);
    Run(0.5f);
    ads.OnRewardedStateClose.Raise(true);
    Run(0.5f);
    CloseWindowsOverShop();
    EXPECT_THAT(ads.shown, ElementsAre("ad_rewarded_open_rare_chest"));
    EXPECT_EQ(chests, 2) << "the page was drawn anew while the ad played";
    EXPECT_THAT(TextOf("CommonChest/Timer"), HasSubstr("7h"));
    EXPECT_FALSE(Find("CommonChest/BuyChest").Get<Shape>().muted);
    EXPECT_FALSE(Sees("ShopCommonChestMarker"));

    DoubleTap("CommonChest/BuyChest");
    CloseWindowsOverShop();
    EXPECT_EQ(chests, 3);
    EXPECT_EQ(Held("currency_crystals"), 0);
    Tap("EpicChest/BuyChest", 1.5f);
    EXPECT_TRUE(IsInSight("mapwright_crystals_pack3"));
    Tap("EpicChest/Background");
    EXPECT_EQ(TextOf("ChestInfoWindow/Title"), "Epic chest");

    Get<Navigator>().CloseAll();
    Run(0.5f);
    EXPECT_FALSE(Sees("ShopButton/Badge"));
    Do("grant mapwright_coin_pack3 1");
    Run(0.5f);
    EXPECT_TRUE(Sees("ShopButton/Badge"));
}

TEST_F(ShopTest, WhoIsGivenAPackOfCoinsIsToldWhereItWaits) {
    Start();
    Do("reward currency_crystals 5");
    Run(0.2f);
    EXPECT_FALSE(Sees("HintPopup"));
    Do("reward mapwright_coin_pack2 1 currency_crystals 5");
    Run(0.2f);
    EXPECT_EQ(TextOf("HintPopup/Text"), "It waits in your island's shop, under Coins");
}

TEST_F(ShopTest, AnItemsOfferPromisesTheLevelThatItsCardsReachAndClosesAfterItsReward) {
    Start();
    const auto open = [&](std::string_view item) {
        flows.Start(Get<Navigator>().Show<IItemOfferWindow>(IdOf(item)));
        Run(0.5f);
    };
    Do("grant item_investor_tool 3");
    open("item_investor_tool");
    auto& tool = Item("item_investor_tool");
    const int level = tool.CalculateLevelWithExtraCards(3, 15);
    ASSERT_GT(level, 0);
    EXPECT_EQ(TextOf("To/Level"), fmt::format("Lv. {}", level));
    EXPECT_EQ(TextOf("To/Bonus"), tool.GetBonusText(tool.CalculateBonusForLevel(level)));
    EXPECT_EQ(TextOf("Cards/Count"), "x 15");
    EXPECT_EQ(TextOf("Percent"), "250%");
    EXPECT_THAT(told.Take(), Contains(HasSubstr("iap_offer mapwright_offer_rare_investortool 1 0 MainWindow")));

    DoubleTap("Buy");
    EXPECT_EQ(tool.cards.Count(), 18);
    EXPECT_EQ(TopWindow(), "MainRewardWindow");
    Get<Navigator>().Back();
    Run(0.5f);
    EXPECT_EQ(TopWindow(), "");

    open("item_tv");
    EXPECT_FALSE(Sees("Buy") || Sees("Contents"));
    EXPECT_EQ(TextOf("To/Bonus"), Item("item_tv").GetBonusText(Item("item_tv").NextMultiplierBonus()));
}

TEST_F(ShopTest, BoughtTicketsFlyToTheirShelfOrToTheEdgeBeyondWhichItLies) {
    Start();
    for (auto position : {ShopPosition::Top, ShopPosition::SkipTicket, ShopPosition::Coin, ShopPosition::Crystal}) {
        flows.Start(Get<Navigator>().Show<IShopWindow>(ShopData{"test", position}));
        Run(3);
        const auto target = Get<FlyResourceController>().GetDefaultResourceDestination(IdOf("currency_skip_ticket"));
        const Rect list = Find("ShopWindow/Scroller").StageBounds();
        EXPECT_GE(target.y, list.y) << static_cast<int>(position);
        EXPECT_LE(target.y, list.y + list.height + 60) << static_cast<int>(position);
        Get<Navigator>().CloseAll();
        Run(0.5f);
    }
}

}  // namespace
}  // namespace mapwright
