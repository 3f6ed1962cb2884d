#include "Pupil.h"
#include "features/hub/HubBuildingService.h"
#include "features/hub/advisors/HubAdvisorFeature.h"
#include "services/core/ids/GuideNames.h"

namespace mapwright {
namespace {

TEST(HubTownHallGuideTest, ThePupilRaisesTheTownHallForNothingMoreThanItsPriceAndAppointsAMinister) {
    Pupil pupil(OnlyGuides({HUB_TOWN_HALL_GUIDE}));
    auto& advisors = pupil.game.Get<HubAdvisorFeature>();
    for (auto& advisor : advisors.Items() | std::views::take(2)) advisor.LevelUp();
    pupil.Run("total_sectors 7");
    pupil.Run("open_hub");
    pupil.game.tester.Run(1);
    EXPECT_EQ(pupil.Running(), "") << "there are no hammers yet";
    pupil.Run("grant currency_hammer 20");
    pupil.game.tester.Run(1);
    ASSERT_EQ(pupil.Running(), HUB_TOWN_HALL_GUIDE);
    for (int hand = 0; hand < 20 && pupil.steps["HubTownHallGuide"] != "1 2 3 4 5 6"; ++hand)
        pupil.Run("follow_hand 1");
    pupil.game.tester.Run(2);
    pupil.game.tester.Tap("Advisor[1]");  // not the one that the hand shows
    EXPECT_EQ(pupil.Running(), "");
    EXPECT_EQ(pupil.steps["HubTownHallGuide"], "1 2 3 4 5 6 7");
    EXPECT_EQ(pupil.game.Get<HubBuildingService>().townHall.Level(), 1);
    pupil.game.tester.Tap("Close");
    EXPECT_FALSE(advisors.MinistryAdvisorAppointmentService.All().empty());
}

TEST(HubTownHallGuideTest, APlayerWhoTapsOnUntilTheyMayPaysToo) {
    Pupil pupil(OnlyGuides({HUB_TOWN_HALL_GUIDE}));
    for (auto* command : {"total_sectors 7", "open_hub", "grant currency_hammer 20", "run 1"}) pupil.Run(command);
    auto& steps = pupil.steps["HubTownHallGuide"];
    for (int hand = 0; hand < 20 && steps != "1 2 3"; ++hand) pupil.Run("follow_hand 1");
    const auto button = pupil.game.tester.Find("HubTownHallWindow/Upgrade").StageBounds().Center();
    for (int tap = 0; tap < 20 && steps == "1 2 3"; ++tap) {
        pupil.game.tester.Run(0.5f);
        pupil.game.tester.Tap(button);
    }
    EXPECT_TRUE(pupil.game.Get<HubBuildingService>().townHall.data.isUpgrade) << "the lesson goes on with that";
}

}  // namespace
}  // namespace mapwright
