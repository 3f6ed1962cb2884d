#include "EventGame.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

class BattlePassGuideTest : public EventGame {
protected:
    BattlePassGuideTest() {
        guides = OnlyGuides({BATTLE_PASS_GUIDE});
        PlayOnly("BP");
        Launch();
        EXPECT_FALSE(Get<GuideStatus>().IsAnyGuideStarted());
        OpenSectors(5);
    }

    void TapThrough() {
        for (auto* button : {"BattlePassHudButton", "Start", "Rules"}) {
            ASSERT_EQ(Get<GuideStatus>().Guide(), BATTLE_PASS_GUIDE);
            EXPECT_THROW(tester->Tap("Close"), Commands::Error);
            Tap(button);
        }
        EXPECT_EQ(State("windows"), Json::Array({"BattlePassRuleWindow", "BattlePassWindow"}));
        EXPECT_TRUE(Get<GuideStatus>().IsGuideComplete(BATTLE_PASS_GUIDE));
    }
};

TEST_F(BattlePassGuideTest, ThreeTapsLeadToTheRulesAndNoSecondWelcomeFollows) {
    TapThrough();
    EXPECT_THAT(TakeAnalytics("BattlePassGuide"),
                ElementsAre("BattlePassGuide 1", "BattlePassGuide 2", "BattlePassGuide 3"));
    tester->Run(3);
    Tap("Continue");
    Tap("Close");
    tester->Run(2);
    Tap("BattlePassBoostBuyWindow/Close");
    EXPECT_EQ(TopWindow(), "");
}

TEST_F(BattlePassGuideTest, LeftHalfWayItBeginsAgainWithTheWelcome) {
    Tap("BattlePassHudButton");
    Tap("Start");
    Launch();
    TapThrough();
}

TEST_F(BattlePassGuideTest, ItWaitsUntilTheRewardsOfAnEarlierPassAreTaken) {
    ComeBackAfter(7 * day);
    ComeBackAfter(day);
    ASSERT_EQ(TopWindow(), "BattlePassForgottenRewardsWindow");
    Tap("Claim");
    TapThrough();
}

}  // namespace
}  // namespace mapwright
