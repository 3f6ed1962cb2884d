#include <gmock/gmock.h>

#include "BuiltInConfig.h"
#include "engine/data/Files.h"
#include "features/events/EventSchedule.h"
#include "services/core/session/TimeService.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr std::int64_t hour = 3600, day = secondsPerDay;

// The built-in schedule with all five events. Times are written as local day and hour: "5 00h".
class EventScheduleTest : public testing::Test {
protected:
    EventScheduleTest() { Begin("UTC", 1'767'571'200 + 10 * hour); }  // the 5th of January
    ~EventScheduleTest() override { Begin("UTC", 0); }

    void Begin(const char* zone, std::int64_t moment) {
        setenv("TZ", zone, 1);
        tzset();
        now = moment;
    }
    void Only(std::vector<std::string> ids) {
        std::erase_if(events, [&](auto& event) { return std::ranges::count(ids, event.id) == 0; });
    }

    static std::string Local(std::time_t moment) {
        std::tm local{};
        localtime_r(&moment, &local);
        return fmt::format("{} {:02}h", local.tm_mday, local.tm_hour);
    }

    // Plans the events for this moment, and carries the plan out.
    void Check() {
        using enum EventChange::Kind;
        TimeService time([] { return 0; });
        time.OverrideApplicationTime(now);
        for (auto& [kind, id, period] : PlanEvents({now, time.GetLocalMidnight(), sectors, events}, settings, saved)) {
            saved.data[id] = period;
            if (kind == Schedule) continue;
            std::ranges::find(events, id, &EventCalendar::Entrant::id)->isRunning = kind != Finish;
            if (kind == Finish) saved.data.erase(id);
            happened.push_back(kind == Start
                                   ? fmt::format("{}: {} until {}", Local(now), id, Local(period.endTime))
                                   : fmt::format("{}: {} {}", Local(now), id, kind == Resume ? "resumes" : "ends"));
        }
    }
    std::vector<std::string> PlayFor(std::int64_t seconds) {
        for (const auto end = now + seconds; Check(), now < end;) now += hour;
        return std::exchange(happened, {});
    }
    std::vector<std::string> ComeBackAfter(std::int64_t seconds) {
        for (auto& event : events) event.isRunning = false;
        now += seconds;
        return PlayFor(0);
    }

    GameEventConfigSettings settings = ReadJson<GameEventConfigSettings>(BuiltInConfig().gameEventJson);
    std::vector<EventCalendar::Entrant> events{{"Leaderboard"}, {"BP"}, {"CT"}, {"SecretsOfTheSea"}, {"LostTreasures"}};
    GameEventUserData saved;
    std::int64_t now = 0;
    int sectors = 8;
    std::vector<std::string> happened;
};

TEST_F(EventScheduleTest, PairsTakeTurnsAndThePassRestsForADay) {
    EXPECT_THAT(PlayFor(8 * day),
                ElementsAre("5 10h: Leaderboard until 8 00h", "5 10h: BP until 12 00h",
                            "5 10h: SecretsOfTheSea until 8 00h",  //
                            "8 00h: Leaderboard ends", "8 00h: CT until 11 00h", "8 00h: SecretsOfTheSea ends",
                            "8 00h: LostTreasures until 11 00h",  //
                            "11 00h: CT ends", "11 00h: Leaderboard until 14 00h", "11 00h: LostTreasures ends",
                            "11 00h: SecretsOfTheSea until 14 00h",  //
                            "12 00h: BP ends", "13 00h: BP until 20 00h"));
}

TEST_F(EventScheduleTest, AnEventWhosePartnerIsLockedRestsInsteadAndHandsOnOnceThatIsUnlocked) {
    Only({"SecretsOfTheSea", "LostTreasures"});
    sectors = 6;
    EXPECT_THAT(PlayFor(0), IsEmpty());
    sectors = 7;
    EXPECT_THAT(PlayFor(4 * day), ElementsAre("5 10h: SecretsOfTheSea until 8 00h", "8 00h: SecretsOfTheSea ends"));
    sectors = 8;
    EXPECT_THAT(PlayFor(5 * day), ElementsAre("11 00h: SecretsOfTheSea until 14 00h", "14 00h: SecretsOfTheSea ends",
                                              "14 00h: LostTreasures until 17 00h"));
}

TEST_F(EventScheduleTest, WhatEndedWhileTheGameWasClosedIsResumedFinishedAndFollowedFromToday) {
    Only({"Leaderboard", "BP", "CT"});
    PlayFor(0);
    EXPECT_THAT(ComeBackAfter(20 * day),
                ElementsAre("25 10h: Leaderboard resumes", "25 10h: BP resumes", "25 10h: Leaderboard ends",
                            "25 10h: CT until 28 00h", "25 10h: BP ends"));
    sectors = 1;  // a saved period runs even if its event is locked now
    EXPECT_THAT(ComeBackAfter(day), ElementsAre("26 10h: BP until 2 00h", "26 10h: CT resumes"));
}

TEST_F(EventScheduleTest, AChangeOfSummerTimeShiftsOnePeriodOnly) {
    constexpr auto zone = "CET-1CEST,M3.5.0,M10.5.0/3";
    Only({"BP"});
    Begin(zone, 1'774'432'800);  // the 25th of March, four days before the clocks go forward
    EXPECT_THAT(PlayFor(9 * day), ElementsAre("25 11h: BP until 1 01h", "1 01h: BP ends", "2 00h: BP until 9 00h"));

    saved = {};
    events = {{"BP"}};
    Begin(zone, 1'792'576'800);  // the 21st of October, four days before they go back
    EXPECT_THAT(PlayFor(8 * day), ElementsAre("21 12h: BP until 27 23h", "27 23h: BP ends", "28 00h: BP until 4 00h"));
}

TEST_F(EventScheduleTest, OneDayWithAClockAYearAheadHoldsNoEventBack) {
    PlayFor(day);
    ComeBackAfter(365 * day);
    ComeBackAfter(-364 * day);
    PlayFor(2 * day);
    for (auto& [id, period] : saved.data) {
        EXPECT_LE(period.startTime, now + settings.settings[id].delay) << id;
        EXPECT_EQ(period.endTime - period.startTime, settings.settings[id].duration) << id;
    }
    EXPECT_GT(std::ranges::count(events, true, &EventCalendar::Entrant::isRunning), 1);
}

TEST_F(EventScheduleTest, MillisecondsForSecondsHoldNoEventBackOnceTheyArePutRight) {
    Only({"Leaderboard", "CT"});
    for (auto& [id, event] : settings.settings) event.duration *= 1000;
    PlayFor(day);
    for (auto& [id, event] : settings.settings) event.duration /= 1000;
    EXPECT_THAT(PlayFor(4 * day), ElementsAre("9 00h: Leaderboard ends", "9 00h: CT until 12 00h"));
}

TEST_F(EventScheduleTest, NoSectorUnlocksZeroAndAnEventMayRefuse) {
    Only({"BP", "CT"});
    settings.settings["BP"].startSector = 0;
    events[1].canBeEnabled = false;
    EXPECT_THAT(PlayFor(day), IsEmpty());
}

TEST_F(EventScheduleTest, ThePeriodOfAMissingEventStaysAndHoldsItsPartnerBackOnlyUntilItsEnd) {
    Only({"Leaderboard"});
    const GameEventData period{true, now - day, now + 2 * hour};
    saved.data["CT"] = period;
    EXPECT_THAT(PlayFor(3 * hour), ElementsAre("5 12h: Leaderboard until 8 00h"));
    EXPECT_EQ(saved.data["CT"], period);
}

}  // namespace
}  // namespace mapwright
