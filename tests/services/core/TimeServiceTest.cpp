#include <gtest/gtest.h>

#include <cstdlib>
#include <ctime>

#include "services/core/session/TimeService.h"

namespace mapwright {
namespace {

// A test can choose its time zone.
class TimeServiceTest : public testing::Test {
protected:
    void UseZone(const char* zone) {
        setenv("TZ", zone, 1);
        tzset();
    }
    void TearDown() override { UseZone("UTC"); }

    double uptime = 100;
    TimeService time{[this] { return uptime; }};
};

TEST_F(TimeServiceTest, RunsOnFromWhereItWasSet) {
    time.OverrideApplicationTime(5000);
    EXPECT_EQ(time.GetCurrentTimeStamp(), 5000);
    uptime += 60.5;
    EXPECT_EQ(time.GetCurrentTimeStamp(), 5060);
    time.MoveTimeOffset(-3600);
    EXPECT_EQ(time.GetCurrentTimeStamp(), 1460);
    EXPECT_EQ(time.GetTimeOffset(), -3600);
}

TEST_F(TimeServiceTest, MidnightIsTheLocalOneAndOneSecondLate) {
    UseZone("UTC");
    struct Case {
        double secondOfDay;
        int untilMidnight;
    };
    for (auto [secondOfDay, untilMidnight] : {Case{86399.5, 1}, Case{0, 86401}, Case{43200, 43201}}) {
        time.OverrideApplicationTime(0);
        uptime += secondOfDay;
        EXPECT_EQ(time.GetSecondsUntilMidnight(), untilMidnight) << secondOfDay;
    }
    UseZone("XYZ-2");  // two hours ahead
    time.OverrideApplicationTime(0);
    EXPECT_EQ(time.GetSecondsUntilMidnight(), 22 * 3600 + 1);
    UseZone("CET-1CEST,M3.5.0,M10.5.0/3");
    time.OverrideApplicationTime(1711839600);  // midnight before a day of 23 hours
    EXPECT_EQ(time.GetSecondsUntilMidnight(), 23 * 3600 + 1);
}

TEST_F(TimeServiceTest, LocalDaysGrowAtLocalMidnight) {
    for (auto* zone : {"UTC", "XYZ5", "XYZ-14"}) {
        UseZone(zone);
        EXPECT_EQ(ToLocalTimeDays(0), 0) << zone;
        EXPECT_EQ(ToLocalTimeDays(secondsPerDay), 1) << zone;
        EXPECT_EQ(ToLocalTimeDays(-secondsPerDay), -1) << zone;
    }
    UseZone("XYZ5");  // five hours behind
    EXPECT_EQ(ToLocalTimeDays(3 * 3600), 0);
    EXPECT_EQ(ToLocalTimeDays(5 * 3600), 1);
}

TEST_F(TimeServiceTest, ADateHasTheSameNumberAllOverTheWorld) {
    for (auto* zone : {"UTC", "XYZ10", "XYZ-10"}) {
        UseZone(zone);
        time.OverrideApplicationTime(100 * secondsPerDay + secondsPerDay / 2);
        EXPECT_EQ(time.GetLocalDay(), 100) << zone;
    }
}

}  // namespace
}  // namespace mapwright
