#include "Replaced.h"
#include "TreasureGame.h"
#include "engine/widgets/Visuals.h"
#include "features/events/lost_treasures/LostTreasuresGoalsService.h"
#include "features/events/lost_treasures/LostTreasuresMilestoneService.h"
#include "features/events/lost_treasures/ui/MilestonePanel.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class LostTreasuresGoalsTest : public TreasureGame {
protected:
    void OpenPage(std::string_view tab) {
        OpenWindow();
        Tap(fmt::format("Tabs/{}", tab));
        tester->Run(1);
    }
    void Advance(int goal, int progress) {
        Do(fmt::format("treasure_goal {} {}", goal, progress));
        tester->Run(0.1f);
    }
    std::vector<int> RunningGoals() {
        std::vector<int> ids;
        for (auto& goal : Get<LostTreasuresGoalsService>().Chain()->CurrentGoals()) ids.push_back(goal->Id());
        return ids;
    }
};

TEST_F(LostTreasuresGoalsTest, EachClaimPaysOneStageAndTheLastOneEndsTheGoalUntilMidnight) {
    BeginDig();
    OpenPage("Goals");
    Advance(4, 30);
    EXPECT_EQ(TextOf("LostTreasuresWindow/Tabs/Goals/Badge"), "1");
    tester->Tap("4 Goal Item/FinishButton");
    EXPECT_EQ(Pickaxes(), 1);
    EXPECT_EQ(TextOf("4 Goal Item/Progress"), "25/25");

    Kill();
    Launch();
    EXPECT_EQ(Pickaxes(), 1);
    OpenPage("Goals");
    told.Take();
    tester->Tap("4 Goal Item/FinishButton");
    EXPECT_EQ(Pickaxes(), 3);
    EXPECT_THAT(TakeAnalytics("goals_upgradenbuildings_2"), testing::SizeIs(1));
    tester->Run(2);
    EXPECT_THAT(RunningGoals(), ElementsAre(1, 2, 3, 5, 6, 7, 8));
    EXPECT_FALSE(Sees("4 Goal Item"));

    SkipTime(14 * hour);
    tester->Run(1);
    EXPECT_THAT(RunningGoals(), ElementsAre(1, 2, 3, 4, 5, 6, 7, 8));
    EXPECT_EQ(TextOf("4 Goal Item/Progress"), "0/10");
}

TEST_F(LostTreasuresGoalsTest, AGoalWithoutItsPickaxesWaits) {
    config.lostTreasuresGoalsInfo = Replaced(config.lostTreasuresGoalsInfo, R"("amount")", R"("number")");
    const Log::Capture log;
    BeginDig();
    EXPECT_THAT(RunningGoals(), ElementsAre(2, 3, 4, 5, 6, 7, 8));
}

TEST_F(LostTreasuresGoalsTest, AMidnightThatWasSleptThroughBeginsTheGoalsAnew) {
    BeginDig();
    Advance(6, 20);
    ComeBackAfter(2 * hour);
    auto progress = [this] { return Get<LostTreasuresGoalsService>().Chain()->FindRunning(6)->Progress(); };
    EXPECT_EQ(progress(), 20);
    ComeBackAfter(13 * hour);
    EXPECT_EQ(progress(), 0);
}

TEST_F(LostTreasuresGoalsTest, APurchaseGoalLeadsToTheShopOfTheEvent) {
    BeginDig();
    OpenPage("Goals");
    Tap("1 Goal Item/HintButton");
    tester->Run(1);
    EXPECT_EQ(TopWindow(), "LostTreasuresWindow");
    EXPECT_TRUE(Sees("lost_treasures_offer_daily/Buy"));
}

TEST(MilestoneBarTest, ChestsKeepTheirDistanceAndTheFillingReachesEachWithItsCount) {
    const std::vector<LostTreasuresMilestone> milestones{{20}, {80}, {160}, {400}};
    const MilestoneBar bar(milestones, 1000, 30);
    EXPECT_THAT((std::vector{bar.PositionOf(0), bar.PositionOf(1), bar.PositionOf(2), bar.PositionOf(3)}),
                ElementsAre(80, 260, 490, 1000));
    EXPECT_FLOAT_EQ(bar.FillAmount(0), 0);
    EXPECT_FLOAT_EQ(bar.FillAmount(20), 0.08f);
    EXPECT_FLOAT_EQ(bar.FillAmount(50), 0.172f);
    EXPECT_FLOAT_EQ(bar.FillAmount(500), 1);
}

TEST_F(LostTreasuresGoalsTest, AMilestoneIsClaimedOnceAndAnUnclaimedOneIsForgotten) {
    BeginDig(100);
    auto& wallet = Get<WalletService>();
    ASSERT_TRUE(wallet.Pay({Refusal::None, {IdToGuidConverter::GetGuid("currency_pickaxe"), 85}}, "stone").IsDone());
    OpenWindow();
    Do("window MilestonePanel");
    tester->Run(1);
    for (auto* milestone : {"Milestone[2]", "Milestone[3]"}) {
        Tap(fmt::format("{}/Claim", milestone));
        EXPECT_TRUE(Sees("Rewards/Reward[1]")) << "it tells what it holds";
        const auto chest = tester->Find(fmt::format("{}/Chest", milestone)).StageBounds();
        EXPECT_NEAR(tester->Find("Rewards/Body").StageBounds().y, chest.y + chest.height, 40) << "just above its chest";
        tester->Tap({540, 60});
    }
    tester->Tap("Milestone[1]/Claim");
    EXPECT_EQ(Pickaxes(), 15 + 10);
    EXPECT_EQ(Owned("currency_crystals"), 50);

    const auto right = config.lostTreasuresMilestoneConfig;
    for (auto& document : {Replaced(right, R"("loot")", R"("prizes")"), right}) {
        const Log::Capture log;
        config.lostTreasuresMilestoneConfig = document;
        Kill();
        Launch();
        EXPECT_EQ(Get<LostTreasuresMilestoneService>().IsReadyToClaim(0), document == right)
            << "it waits for its rewards";
    }
    Get<Navigator>().CloseAll();
    SkipTime(3 * day);
    tester->Run(1);
    EXPECT_EQ(OfDig("forgotten"), 1) << "the first chest";
}

TEST_F(LostTreasuresGoalsTest, TheDailyOfferIsFreeThenForAdsAndThenSoldOutUntilMidnight) {
    BeginDig();
    OpenPage("Shop");
    EXPECT_EQ(TextOf("lost_treasures_offer_daily/Buy/Label"), "Free");
    EXPECT_EQ(TextOf("lost_treasures_offer_daily/Limit"), "3 left today");
    tester->Tap("lost_treasures_offer_daily/Buy");
    EXPECT_EQ(Pickaxes(), 1);
    Kill();
    Launch();
    EXPECT_EQ(Pickaxes(), 1);
    OpenPage("Shop");
    EXPECT_THAT(TextOf("lost_treasures_offer_daily/Buy/Label"), HasSubstr("ads"));
    EXPECT_EQ(TextOf("lost_treasures_offer_daily/Limit"), "2 left today");

    Do("grant currency_skip_ticket 2");
    Tap("lost_treasures_offer_daily/Buy");
    tester->Run(1);
    Tap("lost_treasures_offer_daily/Buy");
    tester->Run(1);
    EXPECT_EQ(Pickaxes(), 5);
    EXPECT_THAT(TextOf("lost_treasures_offer_daily/Buy/Label"), HasSubstr("Free again in 13h 59m"));
    SkipTime(14 * hour);
    tester->Run(1);
    EXPECT_EQ(TextOf("lost_treasures_offer_daily/Buy/Label"), "Free");
}

TEST_F(LostTreasuresGoalsTest, AnAdOverMidnightPaysWhatItWasWatchedForAndLeavesTheGift) {
    ShownAds ads;
    extra = [&](Container& scene) { scene.Give<IAdsManager>(ads); };
    BeginDig();
    OpenPage("Shop");
    Tap("lost_treasures_offer_daily/Buy");
    ASSERT_EQ(Pickaxes(), 1);
    tester->Run(1);
    Tap("lost_treasures_offer_daily/Buy");
    SkipTime(14 * hour);
    tester->Run(1);
    ads.OnRewardedStateClose.Raise(true);
    EXPECT_EQ(Pickaxes(), 3);
    EXPECT_EQ(TextOf("lost_treasures_offer_daily/Buy/Label"), "Free");
    EXPECT_EQ(TextOf("lost_treasures_offer_daily/Limit"), "3 left today");
    Quit();
}

TEST_F(LostTreasuresGoalsTest, APackWithAPriceIsRefusedWithoutItAndPaidOnce) {
    config.lostTreasuresOfferInfo =
        Replaced(config.lostTreasuresOfferInfo, R"("offerBuyType": 2)", R"("offerBuyType": "InGame")");
    config.inGameInAppInfoJson = Replaced(config.inGameInAppInfoJson, "[", R"([{"productId": "mapwright_offer_lt_start",
        "offlinePriceString": {"currency": "currency_crystals", "amount": 360}},)");
    BeginDig();
    Do(fmt::format("grant currency_crystals {}", 359 - Owned("currency_crystals")));
    OpenPage("Shop");
    Tap("mapwright_offer_lt_start/Buy");
    EXPECT_EQ(Owned("currency_crystals"), 359);
    EXPECT_EQ(Pickaxes(), 0);
    Do("grant currency_crystals 400");
    tester->Run(1);
    Tap("mapwright_offer_lt_start/Buy");
    EXPECT_EQ(Owned("currency_crystals"), 399 + 100) << "the pack holds some, too";
    EXPECT_EQ(Pickaxes(), 50);
}

TEST_F(LostTreasuresGoalsTest, APackIsBoughtInItsWindowOnceForEachStage) {
    BeginDig();
    Do("window LostTreasuresOfferWindow");
    tester->Run(1);
    tester->Tap("LostTreasuresOfferWindow/Buy");
    tester->Run(3);
    EXPECT_EQ(Pickaxes(), 0) << "it had no price yet";
    told.Take();
    tester->Tap("LostTreasuresOfferWindow/Buy");
    EXPECT_THROW(tester->Tap("LostTreasuresOfferWindow/Buy"), Commands::Error);
    tester->Run(1);
    EXPECT_EQ(TopWindow(), "");
    EXPECT_EQ(Pickaxes(), 50);
    EXPECT_THAT(TakeAnalytics("feature_lost_treasure_LostTreasuresOfferWindow"), testing::Not(testing::IsEmpty()));
    EXPECT_EQ(Get<LostTreasuresGoalsService>().Chain()->FindRunning(1)->Progress(), 1) << "it counts as a purchase";
}

}  // namespace
}  // namespace mapwright
