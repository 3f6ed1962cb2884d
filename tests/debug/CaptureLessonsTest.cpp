#include <regex>

#include "CaptureGame.h"
#include "debug/InstallDebug.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "world/economy/Buildings.h"

namespace mapwright {
namespace {

// The gifts are what each lesson waits for, in the order in which a newcomer gets them.
TEST_F(CaptureGame, TheHandLeadsThroughAllLessonsOfTheEventsMap) {
    const struct {
        std::vector<std::string> gifts;
        std::vector<std::string_view> lessons;
    } visits[] = {
        {{"reward ct_currency_book 50"}, {"CtSoftUpgradeGuide"}},
        {{"reward ct_currency_roulette_token 10"}, {"RoyalMachineGuide"}},
        {{"grant advisor_finn 1"}, {"CtAdvisorGuide", "CtAppointAdvisorGuide"}},
        {{"grant advisor_patrick 1", "upgrade_item advisor_patrick"}, {"CtAdvisorBuildingAppointmentGuide"}},
    };
    std::vector<std::string_view> all;
    for (auto& visit : visits) all.insert(all.end(), visit.lessons.begin(), visit.lessons.end());
    config.hubConfigJson = std::regex_replace(config.hubConfigJson, std::regex(R"("CountSectorToActivate": \d+)"),
                                              R"("CountSectorToActivate": 0)");
    modules = DebugModules();
    guides = OnlyGuides(all);
    Enter();
    for (auto& building : Get<Buildings>().All())
        if (building.data->buildingChainTypes >= BuildingChainTypes::Third)
            Do(fmt::format("capture {} {} Player", building.hex.q, building.hex.r));

    auto& status = Get<GuideStatus>();
    for (auto& [gifts, lessons] : visits) {
        for (auto lesson : lessons) EXPECT_FALSE(status.IsGuideComplete(lesson)) << lesson;
        for (auto& gift : gifts) Do(gift);
        tester->Run(2);
        EXPECT_EQ(status.Guide(), lessons.front());
        Do("follow_hand 1");
        EXPECT_EQ(status.Guide(), lessons.front());
        Do("follow_guide");
        for (auto lesson : lessons) EXPECT_TRUE(status.IsGuideComplete(lesson)) << lesson;
        Get<Navigator>().CloseAll();
        tester->Run(1);
    }
}

TEST_F(CaptureGame, APlayerWhoDoesItWhileALessonWaitsIsNotTaught) {
    config.secondsBetweenInterruptions = 60;
    modules = DebugModules();
    guides = OnlyGuides({"CtSoftUpgradeGuide", "CtAdvisorGuide", "CtAppointAdvisorGuide"});
    Enter();
    const auto city =
        std::ranges::find_if(Get<Buildings>().All(), [&](auto& building) {
            return building.Type() == BuildingTypes::City && Get<Map>().At(building.hex).owner == "Player";
        })->hex;
    const struct {
        std::string gift, deed;
        std::string_view lesson;
    } visits[] = {
        {"grant ct_currency_book 50", "buy_upgrade 1", "CtSoftUpgradeGuide"},
        {"grant advisor_finn 1", "upgrade_item advisor_finn", "CtAdvisorGuide"},
        {"grant advisor_finn 1", fmt::format("appoint advisor_finn {} {}", city.q, city.r), "CtAppointAdvisorGuide"},
    };
    Do("window SettingsWindow");
    for (auto& [gift, deed, lesson] : visits) {
        Do(gift);
        tester->Run(0.1f);
        EXPECT_FALSE(Get<GuideStatus>().IsGuideComplete(lesson)) << lesson;
        Do(deed);
        tester->Run(0.1f);
        EXPECT_TRUE(Get<GuideStatus>().IsGuideComplete(lesson)) << lesson;
    }
}

}  // namespace
}  // namespace mapwright
