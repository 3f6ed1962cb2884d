#include "engine/base/Log.h"
#include "features/rewards/ui/ChestInfoWindow.h"
#include "features/rewards/ui/ChestWindow.h"
#include "features/rewards/ui/MainRewardWindow.h"
#include "features/rewards/ui/RewardWindowsGame.h"
#include "shell/ui/ShopData.h"

namespace mapwright {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

class RewardWindowsTest : public RewardWindowsGame {};

// --- Chests

TEST_F(RewardWindowsTest, TapsOpenAChestHurryEachCardAndBringTheNext) {
    Start();
    const auto showing = Reward("common_chest", 1);
    const auto stored = Stored(Constants::Database::INVENTORY_USER_DATA);
    EXPECT_THAT(stored, HasSubstr(R"("amount":3)"));
    Run(10);
    EXPECT_EQ(TextOf("CountCardInChest"), "3");
    EXPECT_FALSE(Sees("ChestCount"));
    game->application.haptics.TakePlayed();

    Tap("ClickObject");
    EXPECT_THAT(game->application.haptics.TakePlayed(), Contains(HapticPreset::Success));
    EXPECT_EQ(TextOf("CountCardInChest"), "2");
    Tap("ClickObject", 1);
    EXPECT_EQ(TextOf("Counts/Count"), "x18");
    EXPECT_EQ(TextOf("Balance"), "18");
    EXPECT_EQ(TextOf("CountCardInChest"), "2") << "the tap that hurries a card doesn't take it away";

    Tap("ClickObject");
    Tap("ClickObject");
    EXPECT_EQ(TextOf("Description/Name"), "Saw");
    EXPECT_EQ(TextOf("BarToCard/Progress"), "2/35");
    EXPECT_TRUE(Sees("NewItem"));
    Heard();

    Tap("ClickObject", 6);
    EXPECT_EQ(TextOf("Description/Rarity"), "Epic");
    EXPECT_THAT(Heard(), testing::ContainsRegex("card_fly_from_chest.*item_card_open.*card_epic.*item_description"));
    EXPECT_FALSE(Sees("CardsLeft"));
    Tap("ClickObject", 1);
    EXPECT_EQ(TopWindow(), "MainRewardWindow");
    EXPECT_EQ(Stored(Constants::Database::INVENTORY_USER_DATA), stored) << "windows only show";

    Tap("Close", 0.4f);
    EXPECT_TRUE(showing.IsOver());
    EXPECT_TRUE(Sees("IconFlyResource"));
    EXPECT_TRUE(Sees("IconWithBackgroundFlyResource"));
}

TEST_F(RewardWindowsTest, NothingFliesAcrossAChestThatIsGrantedRightAfterIt) {
    Start();
    Reward("currency_crystals", 5);
    Reward("common_chest", 1);
    for (int frame = 0; frame < 60; ++frame) {
        Run(1.f / 60);
        EXPECT_FALSE(Sees("IconFlyResource"));
    }
    EXPECT_EQ(TopWindow(), "ChestWindow");
}

TEST_F(RewardWindowsTest, AChestGoesOnByItselfButWaitsUnderAnotherWindow) {
    Start();
    const auto showing = Reward("common_chest", 1);
    Tap("ClickObject", 9.9f);  // 5.6 seconds of showing and 4.7 of rest
    EXPECT_EQ(TextOf("CountCardInChest"), "2");
    Run(0.6f);
    EXPECT_EQ(TextOf("CountCardInChest"), "1");

    CoverFor(60);
    EXPECT_EQ(TopWindow(), "ChestWindow");
    Run(11);
    Tap("Close");
    EXPECT_TRUE(showing.IsOver());
}

TEST_F(RewardWindowsTest, ChestsAreCountedDownAndSkipEndsAllOfThem) {
    Start();
    Reward("common_chest", 3);
    EXPECT_EQ(TextOf("ChestCount"), "x3");
    for (int tap = 0; tap < 7; ++tap) Tap("ClickObject");
    EXPECT_EQ(TextOf("ChestCount"), "x2");
    EXPECT_TRUE(Sees("Cap"));
    EXPECT_FALSE(Sees("Face"));

    Tap("ClickObject", 1);
    Tap("Skip", 2);
    EXPECT_EQ(TopWindow(), "MainRewardWindow");
    EXPECT_EQ(TextOf("Rewards/item_saw/Count"), "x6");
}

TEST_F(RewardWindowsTest, NoFrameShowsTheMapBetweenTheWindowsOfOneGrant) {
    Start();
    Do("reward common_chest 2 item_chisel 1");
    Run(0.5f);
    std::vector<std::string> frames;
    const auto watching = Get<Loop>().SteppedByHand.Connect([&] { frames.push_back(TopWindow()); });
    for (int tap = 0; tap < 7; ++tap) Tap("ClickObject");
    for (auto* button : {"Skip", "Close"}) Tap(button, 1);
    Run(10);  // the single card ends by itself
    frames.erase(std::unique(frames.begin(), frames.end()), frames.end());
    EXPECT_THAT(frames, ElementsAre("ChestWindow", "MainRewardWindow", "SingleRewardWindow", "MainRewardWindow"));
}

TEST_F(RewardWindowsTest, IconsFlyOnceTheLastWindowOfAGrantHasClosed) {
    Start();
    Get<RewardService>().AccrueReward({{IdOf("common_chest"), 1}, {IdOf("item_tv"), 3}}, {.placement = "test"});
    Run(0.7f);
    Tap("ClickObject", 1);
    Tap("Skip", 2);
    Tap("MainRewardWindow/Close");
    for (int step = 0; step < 10; ++step, Run(0.1f)) EXPECT_FALSE(Sees("IconWithBackgroundFlyResource"));
    EXPECT_EQ(TopWindow(), "SingleRewardWindow");
}

TEST_F(RewardWindowsTest, TheBagsBonusJoinsTheAmountAndCardsAtTheTopLevelShowTheirCrystals) {
    Start();
    Do("item_level item_card_bag 1");
    Do("item_level item_tv 30");
    Reward("common_chest", 1);
    Tap("ClickObject");
    Tap("ClickObject");
    Tap("ClickObject", 3.6f);
    EXPECT_EQ(TextOf("Counts/Count"), "x2");
    EXPECT_EQ(TextOf("BonusCount"), "+3<sprite name=cardsBag>");
    Run(5);
    EXPECT_EQ(TextOf("Counts/Count"), "x5");
    EXPECT_FALSE(Sees("BonusCount"));

    Tap("ClickObject");
    Tap("ClickObject");
    EXPECT_EQ(TextOf("BarToCard/Progress"), "+175<sprite name=crystal>");
    Tap("ClickObject", 2);
    EXPECT_EQ(TextOf("Rewards/item_tv/Count"), "+<sprite name=crystal>175");
}

TEST_F(RewardWindowsTest, WhatHasNoCardIsLeftOutAndStallsNothing) {
    Start();
    Log::Capture log;
    Open<ChestWindow>(ChestViewData{.chestItems = {{{"nothing", 1}, {IdOf("item_saw"), 4}, {"nothing", 1}}}});
    Tap("ClickObject");
    Tap("ClickObject");
    EXPECT_EQ(TextOf("Counts/Count"), "x4");
    Tap("ClickObject");
    EXPECT_EQ(TopWindow(), "");
}

TEST_F(RewardWindowsTest, EveryShowingEndsWhenItsWindowsAreClosedForItOrTheGameEnds) {
    Start();
    for (auto* reward : {"common_chest", "item_saw"}) {
        const auto showing = Reward(reward, 1);
        Tap("ClickObject", 0.5f);
        for (int window = 0; window < 2; ++window) {
            Get<Navigator>().CloseAll();
            Run(0.2f);
        }
        EXPECT_TRUE(showing.IsOver()) << reward;
        Run(8);
    }
    Reward("common_chest", 1);
    Tap("ClickObject", 1.5f);
    game.reset();
}

TEST_F(RewardWindowsTest, TheCommonChestIsFreeThenForAnAdThenForCrystals) {
    config.epicChestContentInfoJson =
        R"({"cardContent": {"common": "25-200", "legendary": "0-1"}, "starContent": "9"})";
    Start();
    const auto offer = [&] { Open<ChestInfoWindow>(ChestInfoWindow::Data{ChestKind::Common, true}); };
    const auto takeLoot = [&] {
        Run(0.5f);
        Tap("Skip", 0.5f);
        Tap("Close", 0.5f);
    };
    offer();
    EXPECT_FALSE(Sees("BuyForAd") || Sees("BuyChest") || Sees("Legendary"));
    DoubleTap("BuyFree");
    takeLoot();

    offer();
    DoubleTap("BuyForAd");
    EXPECT_THAT(ads.shown, ElementsAre("ad_rewarded_open_rare_chest"));
    ads.OnRewardedStateClose.Raise(true);
    takeLoot();
    EXPECT_EQ(Item("item_saw").cards.Count(), 4);
    EXPECT_EQ(TopWindow(), "");

    Open<IShopWindow>(ShopData{"test"});
    offer();
    Tap("BuyChest");
    ASSERT_EQ(TopWindow(), "ShopWindow");
    Run(1);
    EXPECT_TRUE(IsShown(game->tester.Find("mapwright_crystals_pack3")));

    Do("grant currency_crystals 10000");
    offer();
    DoubleTap("BuyChest");
    EXPECT_EQ(Held("currency_crystals"), 10000 - Get<ShopChestInfoProvider>().GetPrice(ChestKind::Common).amount);
    takeLoot();

    Open<ChestInfoWindow>(ChestInfoWindow::Data{ChestKind::Epic, false});
    EXPECT_TRUE(Sees("Legendary"));
    EXPECT_EQ(TextOf("Legendary/Count"), "0-1");
    EXPECT_FALSE(Sees("Uncommon")) << "the document doesn't mention such cards";
    EXPECT_FALSE(Sees("Buttons"));
    game->tester.Tap(Vec2{20, 400});
    EXPECT_EQ(TopWindow(), "ShopWindow") << "a tap beside the panel closes it";
}

// --- Rewards

TEST_F(RewardWindowsTest, CardsWithoutAChestAreTurnedOverOnceEachAndThenSummedUp) {
    Start();
    Do("reward item_chisel 3 item_tv 1 item_chisel 4");
    Run(0.2f);
    Tap("ClickObject");
    Tap("ClickObject", 0.5f);
    EXPECT_EQ(TextOf("RewardName"), "Chisel");
    EXPECT_EQ(TextOf("RewardRarity"), "Rare");
    EXPECT_EQ(TextOf("ItemProgress/Count"), "7/15");
    CoverFor(1);
    Run(7);
    EXPECT_EQ(TextOf("RewardName"), "Television");
    Tap("Skip", 2);
    EXPECT_EQ(TopWindow(), "MainRewardWindow");
    EXPECT_LT(game->tester.Find("Rewards/item_tv").Index(), game->tester.Find("Rewards/item_chisel").Index());
}

TEST_F(RewardWindowsTest, CrystalsMultiplyAShowingOnceHoweverOftenItIsCovered) {
    Start();
    Do("grant currency_crystals 39");
    Reward("item_saw", 5);
    Tap("Skip", 2);
    EXPECT_EQ(TextOf("AdditionalRewards/Count"), "x3");
    Tap("CrystalsButton");
    EXPECT_TRUE(Sees("HintPopup"));
    EXPECT_EQ(Item("item_saw").cards.Count(), 5);

    Do("grant currency_crystals 41");
    Run(1);
    Tap("CrystalsButton");
    EXPECT_THAT(Stored(Constants::Database::INVENTORY_USER_DATA), HasSubstr(R"("amount":8)"));
    CoverFor(1);
    EXPECT_FALSE(Sees("Offer"));
    EXPECT_EQ(TextOf("Rewards/Count"), "x8");
    EXPECT_EQ(Held("currency_crystals"), 40);
}

// The panel has to fit, whatever the window showed before.
TEST_F(RewardWindowsTest, HoweverManyRewardsComeTheButtonsStayOnTheScreen) {
    Start();
    Do("grant currency_crystals 5000");
    std::vector<RewardData> many;
    for (auto* name : {"item_saw", "item_milk_can", "item_chisel", "item_backpack", "item_card_bag", "item_tv",
                       "item_sickle", "item_flask"})
        many.push_back({IdOf(name), 5});
    for (bool isOffered : {false, true}) {
        Open<MainRewardWindow>(RewardViewData{many, "test", isOffered});
        Run(5);
        auto expectPanelOnScreen = [&] {
            const auto panel = game->tester.Find("MainRewardWindow").Find("Panel").StageBounds();
            EXPECT_GT(panel.y, 0);
            EXPECT_LT(panel.y + panel.height, game->tester.Find("MainRewardWindow").StageBounds().height);
            EXPECT_GT(game->tester.Find("MainRewardWindow").Find("Rewards").Size().y, 600) << "two rows at least";
        };
        expectPanelOnScreen();
        if (isOffered) {
            Tap("CrystalsButton", 1);
            EXPECT_FALSE(Sees("Offer"));
            expectPanelOnScreen();
        }
        Tap("MainRewardWindow/Close", 1);
    }
}

TEST_F(RewardWindowsTest, AnAdMultipliesOnlyTheShowingThatAskedForIt) {
    Start();
    Reward("item_saw", 10);
    Tap("Skip", 1);
    DoubleTap("RewardButton");
    game->tester.Press("back");
    EXPECT_EQ(TopWindow(), "MainRewardWindow");
    EXPECT_THAT(ads.shown, ElementsAre("ad_rewarded_x2_chest"));
    ads.OnRewardedStateClose.Raise(true);
    Run(1);
    EXPECT_EQ(TextOf("Rewards/Count"), "x15");
    Tap("Close", 1);

    Reward("item_saw", 10);
    Tap("Skip", 1);
    Tap("RewardButton");
    Get<Navigator>().CloseAll();
    Reward("item_sickle", 10);
    Tap("Skip", 1);
    ads.OnRewardedStateClose.Raise(true);
    Run(1);
    EXPECT_EQ(Item("item_sickle").cards.Count(), 10);
    EXPECT_TRUE(Sees("Offer"));
    Tap("Close");
}

}  // namespace
}  // namespace mapwright
