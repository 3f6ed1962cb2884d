#include "EventGame.h"
#include "services/core/lifecycle/GuideStatus.h"

namespace mapwright {
namespace {

struct EventLesson {
    std::string_view guide, event, button;
};

// An event of three days, with a day before the next.
class EventLessonsTest : public EventGame, public testing::WithParamInterface<EventLesson> {
protected:
    EventLessonsTest() {
        config.gameEventJson = fmt::format(
            R"({{"settings": {{"{}": {{"delay": 86400, "duration": 259200, "startSector": 5}}}}}})", GetParam().event);
        guides = OnlyGuides({GetParam().guide});
        Launch();
    }
    std::string_view Running() { return Get<GuideStatus>().Guide(); }
    void ExpectItWithTheNextEvent() {
        tester->Run(5);
        EXPECT_EQ(Running(), "");
        for (int window = 0; window < 5 && !TopWindow().empty(); ++window) {  // rewards that the event still owes
            tester->CanSee("Claim") ? Tap("Claim") : Get<Navigator>().CloseAll();
            tester->Run(2);
        }
        EXPECT_FALSE(Get<GuideStatus>().IsGuideComplete(GetParam().guide));
        SkipTime(day);
        tester->Run(2);
        EXPECT_EQ(Running(), GetParam().guide);
        Tap(GetParam().button);
        EXPECT_NE(TopWindow(), "");
    }
};

TEST_P(EventLessonsTest, WhomTheEndSurprisesIsTaughtByTheNextEvent) {
    OpenSectors(5);
    ASSERT_EQ(Running(), GetParam().guide);
    SkipTime(3 * day);
    ExpectItWithTheNextEvent();
}

TEST_P(EventLessonsTest, AnEventThatEndsUnderAnOpenWindowHasTaughtNothing) {
    Tap("SettingsButton");
    OpenSectors(5);
    ASSERT_EQ(Running(), GetParam().guide);
    SkipTime(3 * day);
    tester->Run(1);
    Tap("SettingsWindow/Close");
    ExpectItWithTheNextEvent();
}

INSTANTIATE_TEST_SUITE_P(Events, EventLessonsTest,
                         testing::Values(EventLesson{"BattlePassGuide", "BP", "BattlePassHudButton"},
                                         EventLesson{"LostTreasuresGuide", "LostTreasures", "LostTreasuresHudButton"},
                                         EventLesson{"SecretsOfTheSeaGuide", "SecretsOfTheSea",
                                                     "SecretsOfTheSeaHudButton"}),
                         [](auto& info) { return std::string(info.param.event); });

}  // namespace
}  // namespace mapwright
