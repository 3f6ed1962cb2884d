#include "../events/TreasureGame.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/session/GuideStatus.h"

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

    // To the window, whose rules are read and closed.
    void ReadRules() {
        for (auto* button : {"LostTreasuresHudButton", "Start", "Info"}) {
            ASSERT_EQ(Get<GuideStatus>().Guide(), LOST_TREASURES_GUIDE);
            EXPECT_THROW(tester->Tap("Close"), Commands::Error);
            Tap(button);
        }
        ASSERT_EQ(TopWindow(), "LostTreasuresInfoWindow");
        tester->Run(3);
        Tap("Continue");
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
    EXPECT_THAT(Told("LostTreasuresGuide"),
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

}  // namespace
}  // namespace mapwright
