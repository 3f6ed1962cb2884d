#include "../events/TreasureGame.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/Anchors.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

class LostTreasuresGuideTest : public TreasureGame {
protected:
    LostTreasuresGuideTest() {
        guides = OnlyGuides({LOST_TREASURES_GUIDE});
        Launch();
        OpenSectors(2);
    }

    // Opens the event's window, reads its rules and closes them.
    void ReadRules() {
        for (auto* button : {"LostTreasuresHudButton", "Start", "Info"}) {
            ASSERT_EQ(Get<GuideStatus>().Guide(), LOST_TREASURES_GUIDE);
            EXPECT_THROW(tester->Tap("Close"), Commands::Error);
            Tap(button);
        }
        ASSERT_EQ(TopWindow(), "LostTreasuresInfoWindow");
        tester->Run(3);
        tester->Tap("Continue");
        tester->Run(0.4f);
        EXPECT_THROW(tester->Tap("LostTreasuresWindow/Close"), Commands::Error) << "a second tap would end the lesson";
        tester->Run(1);
    }
};

TEST_F(LostTreasuresGuideTest, ItLeadsToTheFirstStoneWithAPickaxeForIt) {
    EXPECT_EQ(Pickaxes(), 1);
    ReadRules();
    Tap("TopReward/Reward[2]");
    Tap("Select");
    tester->Run(1);
    EXPECT_EQ(OfDig("topReward"), 2);
    Tap("TapToShuffle");
    tester->Run(4);
    Tap("Stone7");
    EXPECT_EQ(OfDig("openStones"), 1);
    EXPECT_TRUE(Get<GuideStatus>().IsGuideComplete(LOST_TREASURES_GUIDE));
    EXPECT_THAT(TakeAnalytics("LostTreasuresGuide"),
                ElementsAre("LostTreasuresGuide 1", "LostTreasuresGuide 2", "LostTreasuresGuide 3",
                            "LostTreasuresGuide 4", "LostTreasuresGuide 5", "LostTreasuresGuide 6"));
    tester->Run(4);
    Tap("LostTreasuresWindow/Close");
    EXPECT_NE(TopWindow(), "LostTreasuresWindow");
}

TEST_F(LostTreasuresGuideTest, LeftHalfWayItBeginsAgainAndGivesNoSecondPickaxe) {
    ReadRules();
    Tap("TopReward/Reward[1]");
    Tap("Select");
    Kill();
    Launch();
    EXPECT_EQ(Pickaxes(), 1);
    EXPECT_EQ(OfDig("topReward"), -1);
    ReadRules();
    EXPECT_TRUE(tester->CanSee("Select"));
}

TEST_F(LostTreasuresGuideTest, ItGivesUpWhenTheEventEndsBeforeTheShuffle) {
    ReadRules();
    Tap("TopReward/Reward[1]");
    Tap("Select");
    tester->Run(1);
    SkipTime(3 * day);
    tester->Run(1);
    EXPECT_EQ(TopWindow(), "");
    tester->Tap(Vec2{500, 900});
    tester->Run(1);
    EXPECT_FALSE(Get<GuideStatus>().IsAnyGuideStarted());
}

// Once the cards of a stone have been shown, the dig continues, even if the stone before held the first ticket.
TEST_F(TreasureGame, AFirstTicketHoldsBackNothingThatIsFoundAfterIt) {
    guides = OnlyGuides({SKIP_TICKET_GUIDE});
    BeginDig(500);
    for (int stage = 0; stage < 3; ++stage) Do("skip_stage");
    OpenWindow();
    if (!tester->CanSee("Board")) Tap("Tabs/Discovery");
    BeginStage();
    for (int stone = 1; stone <= 4; ++stone) {
        Tap(fmt::format("Stone{}", stone));
        tester->Run(2);
        for (int tap = 0; tap < 20 && TopWindow() != "LostTreasuresWindow"; ++tap) {
            tester->Tap(Vec2{540, 300});
            tester->Run(1);
            if (tester->CanSee("MainRewardWindow/Close")) Tap("MainRewardWindow/Close");
        }
    }
    ASSERT_GT(Owned("currency_skip_ticket"), 0);
    EXPECT_FALSE(Get<GuideStatus>().IsGuideComplete(SKIP_TICKET_GUIDE));
    Tap("LostTreasuresWindow/Close");
    tester->Run(1);
    EXPECT_EQ(TopWindow(), "SkipTicketDescriptionWindow");
}

class MilestoneGuideTest : public TreasureGame {};

TEST_F(MilestoneGuideTest, TheFirstChestIsShownOnceTheBoardIsFree) {
    guides = OnlyGuides({"LostTreasuresMilestoneGuide"});
    BeginDig(40);
    Do("top_reward 0");
    for (int stone = 0; stone < 7; ++stone) Do(fmt::format("open_stone {}", stone));
    tester->Run(1);
    EXPECT_FALSE(Get<GuideStatus>().IsAnyGuideStarted()) << "the window is closed";

    OpenWindow();
    if (!tester->CanSee("Board")) Tap("Tabs/Discovery");
    tester->Run(1);
    ASSERT_TRUE(Get<GuideStatus>().IsAnyGuideStarted());
    EXPECT_THROW(tester->Tap("Tabs/Goals"), Commands::Error);
    const auto crystals = Owned("currency_crystals");
    Tap("Milestones");
    tester->Run(0.5f);
    ASSERT_EQ(TopWindow(), "MilestonePanel");
    tester->Tap(Get<Anchors>().Find("lost_treasures_first_milestone")->StageBounds().Center());
    tester->Run(1);
    EXPECT_EQ(Owned("currency_crystals"), crystals + 25);
    EXPECT_THAT(TakeAnalytics("LostTreasuresMilestoneGuide"),
                ElementsAre("LostTreasuresMilestoneGuide 1", "LostTreasuresMilestoneGuide 2"));
}

// The sixth stone reaches the first chest. It also hides the top reward, so a question opens over the board.
TEST_F(MilestoneGuideTest, AQuestionOverTheBoardComesFirst) {
    guides = OnlyGuides({"LostTreasuresMilestoneGuide"});
    BeginDig(40);
    Do("top_reward 1");
    for (int stone = 0; stone < 5; ++stone) Do(fmt::format("open_stone {}", stone));
    OpenWindow();
    if (!tester->CanSee("Board")) Tap("Tabs/Discovery");
    tester->Run(1);
    Tap("Stone6");
    tester->Run(8);
    EXPECT_FALSE(Get<GuideStatus>().IsAnyGuideStarted());
    ASSERT_FALSE(Get<GuideStatus>().IsGuideComplete("LostTreasuresMilestoneGuide"));
    Tap("PreTransition/Continue");
    tester->Run(1);
    ASSERT_TRUE(Get<GuideStatus>().IsAnyGuideStarted());
    Tap("Milestones");
    EXPECT_EQ(TopWindow(), "MilestonePanel");
}

}  // namespace
}  // namespace mapwright
