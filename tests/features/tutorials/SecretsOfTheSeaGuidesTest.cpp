#include "EventGame.h"
#include "services/core/lifecycle/GuideStatus.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

class SecretsOfTheSeaGuidesTest : public EventGame {
protected:
    void Begin(std::string_view guide) {
        config.gameEventJson =
            R"({"settings": {"SecretsOfTheSea": {"delay": 86400, "duration": 259200, "startSector": 2}}})";
        guides = OnlyGuides({guide});
        Launch();
        OpenSectors(2);
    }
    std::string Running() { return std::string(Get<GuideStatus>().Guide()); }
};

TEST_F(SecretsOfTheSeaGuidesTest, TwoTapsLeadToTheRulesOfTheChart) {
    Begin("SecretsOfTheSeaGuide");
    ASSERT_EQ(Running(), "SecretsOfTheSeaGuide");
    Tap("SecretsOfTheSeaHudButton");
    EXPECT_THROW(tester->Tap("Close"), Commands::Error);
    Tap("Rules");
    EXPECT_EQ(State("windows"), Json::Array({"SecretsOfTheSeaRuleWindow", "SecretsOfTheSeaWindow"}));
    EXPECT_TRUE(Get<GuideStatus>().IsGuideComplete("SecretsOfTheSeaGuide"));
    EXPECT_THAT(TakeAnalytics("SecretsOfTheSeaGuide"), ElementsAre("SecretsOfTheSeaGuide 1", "SecretsOfTheSeaGuide 2"));
    for (int i = 0; i < 2; ++i) tester->Press("back");
    EXPECT_EQ(TopWindow(), "SecretsOfTheSeaWindow");
}

TEST_F(SecretsOfTheSeaGuidesTest, TheFirstChestIsPointedAtAsItsLastMissionIsClaimed) {
    Begin("SecretsOfTheSeaChestGuide");
    Do("complete_missions 1 3");
    Do("claim_missions 1 2");
    Tap("SecretsOfTheSeaHudButton");
    Tap("Mission[2]/Tile");
    EXPECT_EQ(Running(), "");
    Tap("SecretsOfTheSeaGoalWindow/Claim");
    tester->Run(1);
    ASSERT_EQ(Running(), "SecretsOfTheSeaChestGuide");
    EXPECT_THROW(tester->Tap("Close"), Commands::Error);
    Tap("Chest1");
    EXPECT_EQ(Owned("currency_crystals"), 25);
    EXPECT_TRUE(Get<GuideStatus>().IsGuideComplete("SecretsOfTheSeaChestGuide"));
    EXPECT_THAT(TakeAnalytics("SecretsOfTheSeaChestGuide"), ElementsAre("SecretsOfTheSeaChestGuide 2"));
}

TEST_F(SecretsOfTheSeaGuidesTest, WhoIsOnTheMapIsLedToTheChartFirst) {
    Begin("SecretsOfTheSeaChestGuide");
    Do("complete_missions 4 6");
    Do("claim_missions 4 6");
    tester->Run(1);
    ASSERT_EQ(Running(), "SecretsOfTheSeaChestGuide");
    Tap("SecretsOfTheSeaHudButton");
    tester->Run(1);
    Tap("Chest2");
    EXPECT_THAT(TakeAnalytics("SecretsOfTheSeaChestGuide"),
                ElementsAre("SecretsOfTheSeaChestGuide 1", "SecretsOfTheSeaChestGuide 2"));
}

}  // namespace
}  // namespace mapwright
