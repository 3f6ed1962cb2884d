#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/data/Files.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/flow/Loop.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/AlarmOfflineClockManager.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/OfflineInfoService.h"
#include "services/persistence/SaveService.h"

namespace mapwright {
namespace {

using testing::ElementsAre;

class OfflineTest : public testing::Test {
protected:
    OfflineTest() { time.OverrideApplicationTime(1000); }
    void PlayFor(int seconds) {
        for (int second = 0; second < seconds; ++second) {
            ++uptime;
            loop.Run(1);
        }
    }
    void BeAwayFor(int seconds) { uptime += seconds; }

    double uptime = 0;
    TimeService time{[this] { return uptime; }};
    Loop loop;
    TemporaryFolder folder;
    DatabaseService database{folder.Path()};
    SaveService saves{database};
};

TEST_F(OfflineTest, ClockTellsEverySecondAndRingsOnceForAllWhoListen) {
    AlarmOfflineClockManager clocks(saves, time);
    auto clock = clocks.StartOfflineClock("offer", 3);
    std::vector<std::int64_t> left;
    int rings = 0;
    auto updated = clock->Updated.Connect([&](std::int64_t seconds) { left.push_back(seconds); });
    auto first = clock->Completed.Connect([&] {
        ++rings;
        clocks.StartOfflineClock("offer", 10);
    });
    auto second = clocks.StartOfflineClock("offer", 100)->Completed.Connect([&] { ++rings; });
    PlayFor(5);
    EXPECT_THAT(left, ElementsAre(2, 1));
    EXPECT_EQ(rings, 2);
    EXPECT_EQ(clock->SecondsLeft(), 0);
    EXPECT_EQ(clocks.TryGetAlarmClock("offer")->SecondsLeft(), 8);
}

TEST_F(OfflineTest, DueClockRingsBeforeItIsReplaced) {
    AlarmOfflineClockManager clocks(saves, time);
    int rings = 0;
    auto listener = clocks.GetOrCreateMidnightClock()->Completed.Connect([&] {
        ++rings;
        clocks.GetOrCreateMidnightClock();
    });
    BeAwayFor(90'000);
    EXPECT_EQ(clocks.TryGetAlarmClock("midnight_alarm"), nullptr);
    auto next = clocks.GetOrCreateMidnightClock();
    EXPECT_GT(next->SecondsLeft(), 0);
    PlayFor(5);
    EXPECT_EQ(rings, 1);
    EXPECT_EQ(clocks.TryGetAlarmClock("midnight_alarm"), next);
}

TEST_F(OfflineTest, ActionsHearOfTheirClockWhileItStarts) {
    AlarmOfflineClockManager clocks(saves, time);
    Scope scope;
    std::vector<std::int64_t> heard;
    auto start = [&](std::string id, int seconds) {
        clocks.StartOfflineClock(scope,
                                 {id, seconds, [&] { heard.push_back(0); }, [&](auto left) { heard.push_back(left); }});
    };
    start("none", 0);
    start("offer", 2);
    EXPECT_THAT(heard, ElementsAre(0, 2));
    PlayFor(3);
    EXPECT_THAT(heard, ElementsAre(0, 2, 1, 0));
}

TEST_F(OfflineTest, ClocksGoOnWhileTheGameIsClosedAndMissedOnesAreSilent) {
    {
        AlarmOfflineClockManager clocks(saves, time);
        clocks.StartOfflineClock("short", 60);
        clocks.StartOfflineClock("long", 7200);
        clocks.StartOfflineClock("stopped", 7200);
        clocks.StopOfflineClock("stopped");
    }
    EXPECT_EQ(database.TryReadRaw("offlineStartClock"),
              R"({"savedAlarmClocks":[{"Key":"long","Value":8200},{"Key":"short","Value":1060}],)"
              R"("lengths":[{"Key":"long","Value":7200},{"Key":"short","Value":60}]})");
    BeAwayFor(3600);
    AlarmOfflineClockManager clocks(saves, time);
    EXPECT_EQ(clocks.TryGetAlarmClock("short"), nullptr);
    EXPECT_EQ(clocks.TryGetAlarmClock("stopped"), nullptr);
    EXPECT_EQ(clocks.StartOfflineClock("long", 5)->SecondsLeft(), 3600);
}

TEST_F(OfflineTest, AClockFromADayWithAWrongTimeRunsItsWholeLengthAtMost) {
    constexpr int hour = 3600;
    time.OverrideApplicationTime(10 * secondsPerDay + 10 * hour);
    auto wrong = std::make_unique<AlarmOfflineClockManager>(saves, time);
    wrong->StartOfflineClock("chest", hour);
    wrong->StartOfflineClock("offer", 48 * hour);
    wrong->StartOfflineClock("midnight", 14 * hour);
    wrong.reset();
    time.OverrideApplicationTime(12 * hour);
    AlarmOfflineClockManager clocks(saves, time);
    EXPECT_EQ(clocks.TryGetAlarmClock("chest")->SecondsLeft(), hour);
    EXPECT_EQ(clocks.TryGetAlarmClock("offer")->SecondsLeft(), 48 * hour);
    EXPECT_EQ(clocks.TryGetAlarmClock("midnight")->SecondsLeft(), 12 * hour);
}

TEST_F(OfflineTest, MidnightStaysMidnightWhenTheClockGoesBackAnHour) {
    constexpr int hour = 3600;
    time.OverrideApplicationTime(10 * secondsPerDay + 10 * hour);
    std::make_unique<AlarmOfflineClockManager>(saves, time)->GetOrCreateMidnightClock();
    time.OverrideApplicationTime(10 * secondsPerDay + 9 * hour);
    EXPECT_EQ(AlarmOfflineClockManager(saves, time).GetOrCreateMidnightClock()->SecondsLeft(),
              time.GetSecondsUntilMidnight());
}

TEST_F(OfflineTest, AfterAJourneyMidnightRingsWhereThePlayerIs) {
    const auto travelTo = [](const char* zone) {
        setenv("TZ", zone, 1);
        tzset();
    };
    time.OverrideApplicationTime(10 * secondsPerDay + 10 * 3600);
    travelTo("UTC");
    std::make_unique<AlarmOfflineClockManager>(saves, time)->GetOrCreateMidnightClock();
    travelTo("EAST-13");
    EXPECT_EQ(AlarmOfflineClockManager(saves, time).GetOrCreateMidnightClock()->SecondsLeft(), 3601);
    travelTo("UTC");
}

TEST_F(OfflineTest, TimeAwayIsKnownUntilPlayGoesOn) {
    {
        MainOfflineTimeDataProvider provider(saves);
        OfflineInfoService offline(provider, time);
        EXPECT_EQ(offline.TimeSinceOffline(), 0);
        offline.StartLogic();
        PlayFor(10);
    }
    BeAwayFor(3600);
    MainOfflineTimeDataProvider provider(saves);
    OfflineInfoService offline(provider, time);
    offline.StartLogic();
    EXPECT_EQ(offline.TimeSinceOffline(), 3600);
    loop.Step();
    EXPECT_EQ(offline.TimeSinceOffline(), 0) << "an absence ends with the frame in which it has its effects";
    {
        const auto sleep = loop.On(StepPhase::Tick, [this] { BeAwayFor(600); });
        loop.Step();
    }
    EXPECT_EQ(offline.TimeSinceOffline(), 600) << "the device may fall asleep within a frame";
    loop.Step();
    EXPECT_EQ(offline.TimeSinceOffline(), 0);
    time.OverrideApplicationTime(500);  // as if the device's clock had been set back
    EXPECT_EQ(offline.TimeSinceOffline(), 0);
}

}  // namespace
}  // namespace mapwright
