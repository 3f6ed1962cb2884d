#include "PassGame.h"
#include "Replaced.h"
#include "engine/widgets/Visuals.h"
#include "features/offers/controller/OfferController.h"
#include "shell/ui/LeftHudController.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::StartsWith;

class BattlePassWindowsTest : public PassGame {
protected:
    std::vector<std::string> AmountsIn(std::string_view list) {
        std::vector<std::string> amounts;
        tester->Find(list).ForEach<Text>([&](Text& text) {
            if (text.node.Active() && text.node.name == "Amount") amounts.push_back(text.text);
        });
        return amounts;
    }
    Node* BoostButton() { return Get<LeftHudController>().FindItem("mapwright_offer_double_gold_miner"); }
};

TEST_F(BattlePassWindowsTest, TheButtonCountsDownAndLeadsToTheWelcomeUntilThePlayerHasStarted) {
    Launch();
    EXPECT_FALSE(Sees("BattlePassHudButton"));
    BeginPass(10);
    tester->Run(0.1f);
    EXPECT_EQ(TextOf("BattlePassHudButton/Timer"), "6d 13h");
    EXPECT_EQ(TextOf("BattlePassHudButton/Badge"), "3");
    Tap("BattlePassHudButton");
    EXPECT_EQ(TopWindow(), "BattlePassWelcomeWindow");
    EXPECT_THAT(TakeAnalytics("battle_pass_click"), ElementsAre("battle_pass_click 3 0 Coin_1 free"));
    Tap("Start");
    EXPECT_EQ(State("windows"), Json::Array({"BattlePassWindow"}));

    Kill();
    Launch();
    CloseWindows();
    Tap("BattlePassHudButton");
    EXPECT_EQ(TopWindow(), "BattlePassWindow");
}

TEST_F(BattlePassWindowsTest, ARewardIsPaidOnceAndALockedOneNever) {
    BeginPass(7);
    OpenPass();
    EXPECT_EQ(TextOf("Progress/Bar"), "2/5");
    EXPECT_EQ(TextOf("Progress/Level"), "Lv. 3");
    const auto crystals = Crystals(), stars = Owned("currency_stars");
    tester->Tap("Stage[0]/Free");
    Tap("Stage[0]/Free");
    Tap("Stage[4]/Free");
    EXPECT_EQ(Crystals(), crystals + 5);

    told.Take();
    Tap("CollectAll");
    EXPECT_EQ(Owned("currency_stars"), stars + 25);
    EXPECT_THAT(TakeAnalytics("battle_pass"), ElementsAre(StartsWith("battle_pass_reward_taken 2 ")));
    EXPECT_FALSE(Sees("CollectAll"));
    EXPECT_FALSE(Sees("Stage[1]/Free/Amount"));
}

TEST_F(BattlePassWindowsTest, ADoubleTapOnCollectAllPressesNothingThatTakesItsPlace) {
    BeginPass();
    OpenPass();
    const auto finger = tester->Find("CollectAll").StageBounds().Center();
    for (int tap = 0; tap < 2; ++tap) {
        tester->Tap(finger);
        tester->Run(0.15f);
    }
    tester->Run(0.5f);
    EXPECT_FALSE(Sees("CollectAll"));
    EXPECT_EQ(TopWindow(), "BattlePassWindow");
}

TEST_F(BattlePassWindowsTest, ALockedLaneIsOfferedAndOpensItsRewardsAtOnce) {
    BeginPass(30);
    OpenPass();
    EXPECT_TRUE(Sees("Stage[3]/Gold2/Lock"));
    EXPECT_FALSE(Sees("Stage[0]/Free")) << "the list stands at the player's stage";
    tester->Tap("Stage[3]/Gold2");
    tester->Run(0.1f);
    Tap("Buy");
    ASSERT_EQ(TopWindow(), "BattlePassLineBuyWindow") << "a tap that comes so soon was meant for something else";
    EXPECT_EQ(TextOf("Profit/Percent"), "500%");
    EXPECT_THAT(AmountsIn("ReceivedRewards"), ElementsAre("725", "180", "90", "15", "2", "2", "1"));
    EXPECT_EQ(AmountsIn("AllRewards").front(), "1925");

    Tap("Buy");
    EXPECT_EQ(TopWindow(), "BattlePassWindow");
    EXPECT_TRUE(Sees("Stage[3]/Gold2/Lock")) << "it is still bursting";
    tester->Run(1);
    EXPECT_FALSE(Sees("Stage[3]/Gold2/Lock"));
    EXPECT_FALSE(Sees("GoldLane/Lock"));
    told.Take();
    Tap("Stage[3]/Gold2");
    EXPECT_THAT(
        TakeAnalytics("battle_pass"),
        ElementsAre(
            R"(battle_pass_reward_taken 4 600 Coin_1 {"reward_line":"free,gold","reward_for":"gold","index":1})"));
}

TEST_F(BattlePassWindowsTest, WhereLanesGoInOrderGoldPointsAtSilver) {
    config.battlePassConfigJson = Replaced(config.battlePassConfigJson, "true", "false");
    BeginPass();
    OpenPass();
    Tap("GoldLane");
    ASSERT_EQ(TopWindow(), "GenericMessageWindow");
    Tap("Ok");
    EXPECT_TRUE(Sees("TapHand/Finger"));
    Tap("SilverLane");
    Tap("Buy");
    Tap("GoldLane");
    EXPECT_EQ(TextOf("BattlePassLineBuyWindow/Title"), "Gold lane");
}

TEST_F(BattlePassWindowsTest, TheChestPaysAllThatAreReadyAndThenOnlyTellsWhatItHolds) {
    BeginPass(655);
    OpenPass();
    EXPECT_EQ(TextOf("Progress/Level"), "Lv. 26+");
    const auto crystals = Crystals();
    told.Take();
    Tap("Cycled/Chest");
    EXPECT_THAT(TakeAnalytics("battle_pass"),
                ElementsAre(StartsWith("battle_pass_reward_taken 23"), StartsWith("battle_pass_reward_taken 24"),
                            testing::EndsWith(R"("reward_for":"renew_chest","index":0})")));
    EXPECT_EQ(TextOf("Lanes/Completed"), "25");
    EXPECT_FALSE(Sees("Bubble"));
    Tap("Cycled/Chest");
    EXPECT_TRUE(Sees("Bubble"));
    EXPECT_EQ(Crystals(), crystals + 15);

    Tap("TipButton");
    Tap("TipButton");
    EXPECT_FALSE(Sees("Bubble"));
    EXPECT_TRUE(Sees("Tip"));
    Tap("Cycled/Chest");
    EXPECT_FALSE(Sees("Tip"));
}

TEST_F(BattlePassWindowsTest, TheFirstTapOnTheRulesShowsThemAllAndTheSecondCloses) {
    BeginPass();
    OpenPass();
    Tap("Rules");
    Tap("Backdrop");
    EXPECT_EQ(TopWindow(), "BattlePassRuleWindow");
    Tap("Continue");
    EXPECT_EQ(TopWindow(), "BattlePassWindow");
}

TEST_F(BattlePassWindowsTest, TheBoostIsOfferedAfterThePassAndByItsButtonUntilItIsBought) {
    BeginPass();
    Get<OfferController>().ForceStartDelay();
    OpenPass();
    Tap("Close");
    ASSERT_EQ(TopWindow(), "BattlePassBoostBuyWindow");
    EXPECT_THAT(TextOf("Description"), StartsWith("For 72 hours"));
    Tap("Buy");
    ASSERT_EQ(TopWindow(), "BattlePassBoostBuyWindow") << "it has only just opened";
    tester->Run(2);
    Tap("Close");
    OpenPass();
    Tap("Close");
    EXPECT_EQ(TopWindow(), "") << "the pause between offers isn't over";

    ASSERT_TRUE(BoostButton());
    tester->Tap(BoostButton()->StageBounds().Center());
    tester->Run(0.5f);
    Tap("Buy");
    EXPECT_EQ(TopWindow(), "");
    EXPECT_EQ(OfPass("boost"), Json(true));
    EXPECT_FALSE(BoostButton());

    Launch();
    CloseWindows();
    OpenPass();
    Tap("Close");
    EXPECT_EQ(TopWindow(), "");
    EXPECT_FALSE(BoostButton());
}

TEST_F(BattlePassWindowsTest, NoBoostIsSoldForLongerThanItsPassLasts) {
    BeginPass();
    const auto left = [this] { return Get<BattlePassEvent>().EndTime - Get<TimeService>().GetCurrentTimeStamp(); };
    SkipTime(left() - 40 * hour);
    tester->Tap(BoostButton()->StageBounds().Center());
    tester->Run(0.5f);
    EXPECT_THAT(TextOf("Description"), StartsWith("For 40 hours"));
    SkipTime(10 * hour);
    tester->Run(1);
    EXPECT_THAT(TextOf("Description"), StartsWith("For 30 hours"));
    SkipTime(left() - hour);
    tester->Run(1);
    EXPECT_EQ(TopWindow(), "") << "it was left open";
    EXPECT_FALSE(BoostButton());
    OpenPass();
    Tap("Close");
    EXPECT_EQ(TopWindow(), "");
}

TEST_F(BattlePassWindowsTest, TheEndClosesItsWindowsAndWhatWasForgottenIsPaidOnce) {
    BeginPass(44);
    OpenPass();
    Tap("SilverLane");
    SkipTime(7 * day);
    tester->Run(1);
    EXPECT_EQ(State("windows"), Json::Array({"BattlePassForgottenRewardsWindow"}));
    EXPECT_THAT(AmountsIn("BattlePassForgottenRewardsWindow"), ElementsAre("25", "10", "5", "1"));
    EXPECT_FALSE(BoostButton());

    Kill();
    Launch();
    ASSERT_EQ(TopWindow(), "BattlePassForgottenRewardsWindow");
    CloseWindows();
    EXPECT_TRUE(Sees("BattlePassHudButton/ClaimLabel"));
    EXPECT_EQ(TextOf("BattlePassHudButton/Badge"), "5");
    told.Take();
    Tap("BattlePassHudButton");
    EXPECT_THAT(TakeAnalytics("battle_pass_click"), ElementsAre("battle_pass_click 5 1 Coin_1 free"));
    const auto crystals = Crystals();
    tester->Tap("Claim");

    Kill();
    Launch();
    EXPECT_EQ(Crystals(), crystals + 10);
    EXPECT_EQ(OfPass("forgotten"), Json(0));
    EXPECT_FALSE(Sees("BattlePassHudButton"));
}

TEST_F(BattlePassWindowsTest, APassThatEndsWithNothingLeftOpensNothingAndTheNextOneGreets) {
    BeginPass();
    ASSERT_TRUE(Pass().TryClaimAll({}).IsDone());
    Tap("BattlePassHudButton");
    SkipTime(7 * day);
    tester->Run(1);
    EXPECT_EQ(TopWindow(), "");
    EXPECT_FALSE(Sees("BattlePassHudButton"));
    SkipTime(day);
    tester->Run(1);
    EXPECT_EQ(TopWindow(), "BattlePassWelcomeWindow");
}

TEST_F(BattlePassWindowsTest, EveryFiveMinutesAHandPointsAtFiveRewardsOrMore) {
    BeginPass(30);
    auto seesHand = [this] { return Sees("BattlePassHudButton/Finger"); };
    auto& loop = application->loop;
    EXPECT_FALSE(loop.RunUntil(seesHand, 305 * Loop::stepsPerSecond));
    Pass().AddProgress(14);
    ASSERT_TRUE(loop.RunUntil(seesHand, 300 * Loop::stepsPerSecond));
    ASSERT_TRUE(Pass().TryClaim({0, 0}, {}).IsDone());
    EXPECT_FALSE(seesHand());
}

}  // namespace
}  // namespace mapwright
