#include "EventGame.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

class LeaderboardGuideTest : public EventGame {
protected:
    LeaderboardGuideTest() {
        guides = OnlyGuides({LEADERBOARD_GUIDE});
        PlayOnly("Leaderboard");
        Launch();
        EXPECT_FALSE(Get<GuideStatus>().IsAnyGuideStarted());
        OpenSectors(4);
    }
    bool IsComplete() { return Get<GuideStatus>().IsGuideComplete(LEADERBOARD_GUIDE); }
};

TEST_F(LeaderboardGuideTest, ThreeTapsLeadToTheRulesAlsoAfterABreak) {
    Tap("LeaderboardHudButton");
    Tap("Go");
    Launch();
    EXPECT_EQ(TopWindow(), "") << "no welcome before its lesson";
    told.Take();
    for (auto* button : {"LeaderboardHudButton", "Go", "Info"}) {
        ASSERT_EQ(Get<GuideStatus>().Guide(), LEADERBOARD_GUIDE);
        EXPECT_THROW(tester->Tap("Close"), Commands::Error);
        Tap(button);
    }
    EXPECT_EQ(State("windows"), Json::Array({"LeaderboardInfoWindow", "ActiveLeaderboardWindow"}));
    EXPECT_TRUE(IsComplete());
    EXPECT_THAT(TakeAnalytics("LeaderboardGuide"),
                ElementsAre("LeaderboardGuide 1", "LeaderboardGuide 2", "LeaderboardGuide 3"));
}

TEST_F(LeaderboardGuideTest, TheEndOfTheEventEndsItForGood) {
    Tap("LeaderboardHudButton");
    ASSERT_EQ(Get<GuideStatus>().Guide(), LEADERBOARD_GUIDE);
    SkipTime(3 * day);
    tester->Run(2);
    EXPECT_TRUE(IsComplete());
    EXPECT_EQ(TopWindow(), "LeaderboardRewardWindow");
    Tap("Claim");
    EXPECT_EQ(TopWindow(), "");
}

}  // namespace
}  // namespace mapwright
