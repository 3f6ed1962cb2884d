#include "EventGame.h"
#include "Replaced.h"
#include "features/events/daily_rewards/DailyRewardsFeature.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

class DailyRewardsGuideTest : public EventGame {
protected:
    // Teaches the lesson on the first island, though players meet it on the second.
    DailyRewardsGuideTest() {
        guides = OnlyGuides({DAILY_REWARDS_GUIDE});
        const auto lists = Files(content.Path()).Read("Assets/Settings/Guides.json", "test");
        content.Write("Settings/Guides.json",
                      Replaced(*lists, "\"MainGuideInvoker\"", "\"MainGuideInvoker\", \"DailyRewardsGuideInvoker\""));
    }

    std::string_view Running() { return Get<GuideStatus>().Guide(); }
};

TEST_F(DailyRewardsGuideTest, TwoTapsClaimTheFirstQuestThatIsDone) {
    Launch();
    ASSERT_EQ(Running(), DAILY_REWARDS_GUIDE);
    Tap("DailyRewardsHudButton");
    EXPECT_EQ(TopWindow(), "DailyRewardsWindow");
    EXPECT_TRUE(tester->CanSee("5 Goal Item")) << "the calendar waits until the lesson is over";
    EXPECT_THROW(tester->Tap("DailyRewardsButton"), Commands::Error);
    Launch();
    ASSERT_EQ(Running(), DAILY_REWARDS_GUIDE) << "left half way it begins again";
    told.Take();
    Tap("DailyRewardsHudButton");
    Tap("5 Goal Item/FinishButton");
    EXPECT_EQ(Running(), "");
    EXPECT_EQ(Get<DailyRewardsFeature>().dailyQuestsManager.Points().Count(), 10);
    EXPECT_THAT(TakeAnalytics("DailyRewardsGuide"), ElementsAre("DailyRewardsGuide 1", "DailyRewardsGuide 2"));
    Tap("DailyRewardsButton");
    Tap("Day[0]");
    EXPECT_EQ(Get<DailyRewardsFeature>().dailyRewardManager.ReadyToCollectRewardsCount(), 0);
}

TEST_F(DailyRewardsGuideTest, WhoHasClaimedAQuestWhileItWaitedIsNotTaught) {
    config.hexesBeforeInterruptions = 1000;
    Launch();
    tester->Run(10);
    ASSERT_EQ(Running(), "");
    Tap("DailyRewardsHudButton");
    Tap("5 Goal Item/FinishButton");
    Get<Navigator>().CloseAll();
    Get<KwoWrapperGameConfig>().hexesBeforeInterruptions = 0;
    tester->Run(10);
    EXPECT_EQ(Running(), "");
    EXPECT_TRUE(Get<GuideStatus>().IsGuideComplete(DAILY_REWARDS_GUIDE));
}

TEST_F(DailyRewardsGuideTest, ItWaitsForAQuestThatIsDone) {
    auto& document = config.dailyRewardsConfigJson;
    document = Replaced(document, R"("type": "LoginInGameNTimes", "targetValueN": 1)",
                        R"("type": "LoginInGameNTimes", "targetValueN": 2)");
    Launch();
    EXPECT_EQ(Running(), "");
    application->commands.Run("complete_daily_quest 4");
    tester->Run(1);
    EXPECT_EQ(Running(), DAILY_REWARDS_GUIDE);
}

}  // namespace
}  // namespace mapwright
