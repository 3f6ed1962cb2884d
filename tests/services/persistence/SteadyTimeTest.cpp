#include "services/persistence/SteadyTime.h"

#include <gtest/gtest.h>

#include <array>
#include <cstdlib>
#include <ctime>

#include "engine/base/Time.h"
#include "engine/data/TemporaryFolder.h"
#include "services/core/session/TimeService.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/OfflineInfoService.h"
#include "services/persistence/SaveService.h"

namespace mapwright {
namespace {

constexpr std::int64_t hour = 3600, day = 24, year = 365 * day, aMonday = 1'767'604'800;
constexpr std::int64_t in1970 = -aMonday / hour;

class SteadyTimeTest : public testing::Test {
protected:
    // Starts the game at this time of the device's clock, and plays for `hoursPlayed`. Returns the game's time at the
    // start. Times are in hours since `aMonday`.
    std::int64_t Start(std::int64_t deviceHours, int hoursPlayed = 0) {
        double uptime = 0;
        TimeService time([&] { return uptime; });
        time.OverrideApplicationTime(aMonday + deviceHours * hour);
        SteadyTime steady(saves, time);
        steady.StartLogic();
        const auto start = time.GetCurrentTimeStamp();
        uptime = hoursPlayed * hour;
        MainOfflineTimeDataProvider(saves).OfflineStartTime() = time.GetCurrentTimeStamp();
        saves.Commit();
        return (start - aMonday) / hour;
    }

    TemporaryFolder folder;
    DatabaseService database{folder.Path()};
    SaveService saves{database};
};

TEST_F(SteadyTimeTest, GoesOnWhereItWasLeftWhileTheClockIsWrongAndFollowsTheRightOne) {
    struct Case {
        const char* story;
        std::vector<std::pair<std::int64_t, std::int64_t>> starts;  // the device's time and the game's
    };
    const Case cases[] = {
        {"a year back", {{0, 0}, {-year, 0}, {3 - year, 3}, {5, 5}}},
        {"a year back, at another time of day", {{0, 0}, {5 - year, 5 - day}, {1, 1}}},
        {"a year ahead, like an absence", {{0, 0}, {year + 1, year + 1}, {2, 2}}},
        {"ten years ahead", {{0, 0}, {10 * year + 1, day + 1}, {2, 2}}},
        {"three weeks ahead, like an absence", {{0, 0}, {20 * day, 20 * day}, {1, 1}, {9, 9}}},
        {"put right in two steps", {{0, 0}, {20 * day, 20 * day}, {6 * day, 6 * day}, {9, 9}, {4 * day, 4 * day}}},
        {"ahead for three days",
         {{0, 0},
          {20 * day, 20 * day},
          {21 * day + 5, 21 * day + 5},
          {22 * day + 9, 22 * day + 9},
          {3 * day, 3 * day}}},
        {"further and further ahead", {{0, 0}, {3 * day, 3 * day}, {20 * day, 20 * day}, {1, 1}}},
        {"an absence, and a week later a clock that is back",
         {{0, 0},
          {20 * day, 20 * day},
          {21 * day, 21 * day},
          {22 * day, 22 * day},
          {23 * day, 23 * day},
          {24 * day, 24 * day},
          {25 * day, 25 * day},
          {26 * day, 26 * day},
          {27 * day, 27 * day},
          {5 * day, 27 * day},
          {27 * day, 27 * day}}},
        {"two years away", {{0, 0}, {2 * year, 2 * year}, {2 * year + 8, 2 * year + 8}}},
        {"three years away, and an hour back", {{0, 0}, {3 * year, day}, {3 * year - 1, day}, {3 * year + 1, day + 1}}},
        {"away again and again, and then a clock that is ahead",
         {{0, 0},
          {300 * day, 300 * day},
          {600 * day, 600 * day},
          {900 * day, 900 * day},
          {1100 * day, 1100 * day},
          {901 * day, 901 * day}}},
        {"some hours back", {{0, 0}, {-5, -5}, {1, 1}}},
        {"a first start without a battery", {{in1970, in1970 + year}, {in1970 + 1, in1970 + year + 1}}},
    };
    for (auto& [story, starts] : cases) {
        database.Write({{"steadyTime", "{}"}, {"offlineStartTime", "{}"}});
        for (auto [device, game] : starts) EXPECT_EQ(Start(device), game) << story << ", " << device;
    }
}

TEST_F(SteadyTimeTest, AfterAnyTwoWrongClocksInARowItFollowsTheRightOne) {
    std::vector<std::int64_t> errors;
    for (auto days : {-730, -20, -5, -1, 0, 1, 2, 20, 1461})
        for (auto hours : {-13, 0, 5}) errors.push_back(days * day + hours);
    for (auto first : errors)
        for (auto second : errors)
            for (auto pause : {0, 20}) {
                database.Write({{"steadyTime", "{}"}, {"offlineStartTime", "{}"}});
                Start(0);
                Start(25);
                Start(25 + pause + first);
                Start(25 + 2 * pause + second);
                EXPECT_EQ(Start(26 + 2 * pause), 26 + 2 * pause) << first << " and " << second << " hours, " << pause;
            }
}

TEST_F(SteadyTimeTest, WhoLivesWithAWrongClockIsPaidForEachAbsence) {
    for (auto ahead : {20, 30, 45})
        for (auto away : {2, 10, 14, 17, 21, 26, 35, 60})
            for (auto last : {40, 50}) {  // the clock has just been put right, or ten days ago
                database.Write({{"steadyTime", "{}"}, {"offlineStartTime", "{}"}});
                std::int64_t left = 0;
                for (int today = 0; today <= last; ++today) left = Start((today + (today < 40 ? ahead : 0)) * day);
                EXPECT_GE(Start((last + away) * day) - left, day / 2) << ahead << " days, " << away << ", " << last;
            }
}

TEST_F(SteadyTimeTest, AClockThatIsBackTakesNoDaysFromWhoComesEveryOtherDay) {
    for (auto pause : {24, 36, 48}) {
        database.Write({{"steadyTime", "{}"}, {"offlineStartTime", "{}"}});
        for (int visit = 0; visit <= 20; ++visit) Start(visit * pause);
        EXPECT_GT(Start(20 * pause + 8 - 15 * day), 20 * pause - day) << pause;
        EXPECT_EQ(Start(20 * pause + 9), 20 * pause + 9) << pause;
    }
}

TEST_F(SteadyTimeTest, ASaveOfAnOlderReleaseTellsWhenItWasLeft) {
    for (auto days : {-365, -60, 10, 60, 365}) {
        Start(0);
        database.Write({{"steadyTime", "{}"}});
        Start(days * day);
        EXPECT_EQ(Start(1), 1) << days;
    }
}

TEST_F(SteadyTimeTest, GoesOnBesideADeviceThatBeginsAtTheSameDateEachTime) {
    Start(0, 1);
    for (int game = 0; game < 23; ++game) EXPECT_EQ(Start(-10 * year, 1), game);
    EXPECT_EQ(Start(50), 50);
}

// From winter into summer, and back again.
TEST_F(SteadyTimeTest, MidnightStaysMidnightThroughSummerTime) {
    const auto hourOfDay = [](std::int64_t time) { return (time + LocalOffsetAt(aMonday + time * hour) / hour) % day; };
    setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
    tzset();
    Start(0);
    for (auto days : {3 * 365 + 101, 3 * 365 + 180, 3 * 365 + 290, 3 * 365 + 310, 7 * 365, 7 * 365 + 101})
        for (auto device : {days * day, days * day + 1})
            EXPECT_EQ(hourOfDay(Start(device)), hourOfDay(device)) << device;
    setenv("TZ", "UTC", 1);
    tzset();
}

TEST_F(SteadyTimeTest, ADamagedNumberMovesNothing) {
    for (auto damaged : std::array<std::int64_t, 4>{1, aMonday + year * hour, 2147483647, 99999999999}) {
        Start(0);
        database.Write({{"steadyTime", fmt::format(R"({{"lastTime":{0},"lead":{0}}})", damaged)}});
        EXPECT_EQ(Start(1), 1) << damaged;
    }
}

}  // namespace
}  // namespace mapwright
