#include "EventGame.h"
#include "features/events/GameEventManager.h"
#include "services/persistence/DatabaseService.h"
#include "world/levels/FinishLevelCommand.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct NotedEvent final : IRuntimeEvent {
    NotedEvent(std::string_view name, std::vector<std::string>& book) : id(name), notes(book) {}

    std::string_view Id() const override { return id; }
    void Initialize() override { Note("Initialize"); }
    void Start() override { Note("Start"); }
    void Resume() override { Note("Resume"); }
    void Finish() override { Note("Finish"); }
    void Tick() override { ++ticks; }
    void Dispose() override { Note("Dispose"); }

    void Note(std::string_view call) {
        if (call == failsIn) throw std::runtime_error("its document is broken");
        notes.push_back(fmt::format("{} {}", call, id));
    }

    std::string_view id, failsIn;
    std::vector<std::string>& notes;
    int ticks = 0;
};

// Two events that take turns, and one that the schedule doesn't name.
class GameEventManagerTest : public EventGame {
protected:
    GameEventManagerTest() {
        config.gameEventJson = R"({"settings": {
            "Fair": {"delay": 86400, "duration": 259200, "startSector": 2, "beforeEventId": "Race"},
            "Race": {"delay": 86400, "duration": 259200, "startSector": 3, "beforeEventId": "Fair"}}})";
        extra = [this](Container& scene) {
            for (auto* event : {&race, &stranger, &fair}) scene.Give<IRuntimeEvent>(*event);
            AddStep(scene, Phase::Initialize, "RuntimeFeaturesComposer",
                    [this](RuntimeFeaturesComposer& features, Scope& scope) {
                        scope.Add(features.FeatureEnable.Connect(
                            [this](IGameplayFeature& feature) { Hear("enabled", feature); }));
                        scope.Add(features.FeatureDisable.Connect(
                            [this](IGameplayFeature& feature) { Hear("disabled", feature); }));
                    });
        };
    }
    ~GameEventManagerTest() override { Quit(); }

    void Hear(std::string_view what, IGameplayFeature& feature) {
        if (auto* event = dynamic_cast<NotedEvent*>(&feature)) event->Note(what);
    }
    std::vector<std::string> Notes() { return std::exchange(notes, {}); }

    std::vector<std::string> notes;
    NotedEvent fair{"Fair", notes}, race{"Race", notes}, stranger{"Stranger", notes};
};

TEST_F(GameEventManagerTest, EventsAreCalledInOrderAndAnnouncedOnlyDuringPlay) {
    Launch();
    OpenSectors(3);
    EXPECT_THAT(Notes(), ElementsAre("Initialize Fair", "Initialize Race", "Start Fair", "enabled Fair"));
    EXPECT_EQ(Get<RuntimeFeaturesComposer>().TryGetActiveFeature<NotedEvent>(), &fair);
    EXPECT_EQ(Get<RuntimeGameEventInfo>().TryGetEventStartTime("Race"), monday + 3 * day);
    EXPECT_EQ(Get<DatabaseService>().TryReadRaw("gameEvent"),
              R"({"data":[{"Key":"Fair","Value":{"isStarted":true,"startTime":1767571200,"endTime":1767830400}}]})");
    EXPECT_GT(fair.ticks, 0);
    EXPECT_EQ(race.ticks, 0);

    SkipTime(3 * day);
    EXPECT_THAT(Notes(), ElementsAre("Finish Fair", "disabled Fair", "Start Race", "enabled Race"));
    EXPECT_EQ(State("events")["Race"]["state"], Json("running"));

    ComeBackAfter(4 * day);
    EXPECT_THAT(Notes(), ElementsAre("Dispose Fair", "Dispose Race", "Initialize Fair", "Initialize Race",
                                     "Resume Race", "Finish Race", "Start Fair"));
    EXPECT_EQ(fair.StartTime, monday + 7 * day);
}

TEST_F(GameEventManagerTest, AWrongClockEndsNoEventAndBeginsNone) {
    Launch();
    OpenSectors(3);
    const auto events = State("events");
    for (auto way : {-365 * day, 4 * 365 * day}) {
        Notes();
        ComeBackAfter(way);
        ComeBackAfter(hour - way);
        EXPECT_THAT(Notes(), testing::Not(testing::AnyOf(testing::Contains(testing::StartsWith("Start")),
                                                         testing::Contains(testing::StartsWith("Finish")))));
        EXPECT_EQ(State("events"), events);
    }
}

TEST_F(GameEventManagerTest, WhatAWrongClockHasEndedOrMovedGoesOnOnceItsTimeIsBack) {
    Launch();
    OpenSectors(3);
    ComeBackAfter(10 * day);
    Notes();
    ComeBackAfter(hour - 10 * day);
    EXPECT_THAT(Notes(),
                ElementsAre("Dispose Fair", "Dispose Race", "Initialize Fair", "Initialize Race", "Resume Fair"));
    EXPECT_EQ(fair.EndTime, monday + 3 * day);

    ComeBackAfter(10 * day);  // so the later time was right after all
    EXPECT_EQ(fair.EndTime, monday + 3 * day);
    EXPECT_EQ(race.EndTime, monday + 13 * day);

    ComeBackAfter(-10 * day);
    Notes();
    SkipTime(3 * day);
    EXPECT_THAT(Notes(), ElementsAre("Finish Fair", "disabled Fair", "Resume Race", "enabled Race"))
        << "what had begun goes on when its turn comes";
    EXPECT_EQ(race.EndTime, monday + 6 * day);
}

TEST_F(GameEventManagerTest, AKillRightAfterTheClockWasCorrectedMovesNoEvent) {
    Launch();
    OpenSectors(3);
    ComeBackAfter(10 * day);
    ComeBackAfter(hour - 10 * day);
    const auto events = State("events");
    Kill();
    Launch();
    EXPECT_EQ(State("events"), events);
}

TEST_F(GameEventManagerTest, AnEventThatFailsIsLeftOutAndTheOthersRun) {
    fair.failsIn = "Initialize";
    Log::Capture log;
    Launch();
    OpenSectors(3);
    EXPECT_TRUE(log.Contains("The event Fair is unavailable: its document is broken"));
    EXPECT_THAT(Notes(), ElementsAre("Initialize Race", "Start Race", "enabled Race"));
}

TEST_F(GameEventManagerTest, AnEventThatFailedToStartStartsWithTheNextScene) {
    fair.failsIn = "Start";
    Log::Capture log;
    Launch();
    OpenSectors(2);
    EXPECT_FALSE(Get<RuntimeFeaturesComposer>().IsFeatureActive(fair));
    fair.failsIn = {};
    Launch();
    EXPECT_EQ(Notes().back(), "Start Fair");
}

TEST_F(GameEventManagerTest, TheCalendarStandsStillOnceTheLevelIsFinished) {
    Launch();
    OpenSectors(3);
    Notes();
    Get<FinishLevelCommand>().Execute();
    SkipTime(4 * day);
    tester->Run(1);
    EXPECT_THAT(Notes(), IsEmpty());
}

TEST_F(GameEventManagerTest, ABrokenScheduleGivesWayToTheShippedOne) {
    config.gameEventJson = R"({"settings": {"BP": {"startSector": 1}}})";
    Log::Capture log;
    Launch();
    EXPECT_TRUE(log.Contains("gameEventJson: the tuned document is of no use"));
    EXPECT_EQ(State("events")["BP"]["state"], Json("locked"));
}

TEST_F(GameEventManagerTest, AnEmptyScheduleTurnsAllEventsOff) {
    config.gameEventJson = R"({"settings": {}})";
    Launch();
    OpenSectors(9);
    EXPECT_EQ(State("events"), Json::Object());
}

TEST_F(GameEventManagerTest, DaysAreCountedFromOneAndNeverBeyondTheLast) {
    fair.SetTime(10 * day, 13 * day);
    for (auto [passed, number] :
         {std::pair<std::int64_t, int>{-day - 1, 0}, {-1, 1}, {day - 1, 1}, {2 * day, 3}, {9 * day, 3}})
        EXPECT_EQ(fair.GetDayNumberSinceStart(10 * day + passed), number) << passed;
}

}  // namespace
}  // namespace mapwright
