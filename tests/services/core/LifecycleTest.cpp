#include "services/core/lifecycle/Lifecycle.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;
using Diary = std::vector<std::string>;

struct Sea {
    explicit Sea(Diary& diary) { diary.push_back("sea"); }
    void Break() { throw std::runtime_error("sea level"); }
};

class LifecycleTest : public testing::Test {
protected:
    LifecycleTest() {
        scene.Give(diary);
        scene.Bind<Sea>();
    }
    Lifecycle& Start(std::vector<Module> modules) {
        Places places;
        for (auto phase : {Phase::Initialize, Phase::StartLogic, Phase::StartCore, Phase::Tick})
            places[phase] = {"First", anywhere, "Last"};
        return Lifecycle::Start(scene, {std::move(modules), places});
    }
    static Module Write(Phase phase, std::string_view place, std::string line) {
        return [=](Container& scene) { AddStep(scene, phase, place, [=](Diary& diary) { diary.push_back(line); }); };
    }
    static Module Break(Phase phase, std::string_view place) {
        return [=](Container& scene) { AddStep(scene, phase, place, &Sea::Break); };
    }

    Diary diary;
    Container scene;
    Scope scope;
};

TEST_F(LifecycleTest, StepsRunByPhaseThenPlaceThenModule) {
    auto& lifecycle = Start({Write(Phase::Tick, "First", "tick"), Write(Phase::StartLogic, "First", "start"),
                             Write(Phase::Initialize, "Last", "last"),
                             [](Container& scene) { AddStep(scene, Phase::Initialize, anywhere, Make<Sea>); },
                             Write(Phase::Initialize, anywhere, "land"), Write(Phase::Initialize, "First", "first")});
    lifecycle.Tick();
    EXPECT_THAT(diary, ElementsAre("first", "sea", "land", "last", "start", "tick"));
}

TEST_F(LifecycleTest, AFailingStepIsNamedAndStopsTheStart) {
    Log::Capture log;
    EXPECT_THROW(Start({Break(Phase::Initialize, "First"), Write(Phase::Initialize, "Last", "land")}),
                 std::runtime_error);
    EXPECT_THAT(diary, ElementsAre("sea"));
    EXPECT_TRUE(log.Contains("[First] sea level"));
}

TEST_F(LifecycleTest, AFailingTickStopsNoOther) {
    Log::Capture log;
    Start({Break(Phase::Tick, anywhere), Write(Phase::Tick, "Last", "land")}).Tick();
    EXPECT_THAT(diary, ElementsAre("sea", "land"));
    EXPECT_TRUE(log.Contains("Sea] sea level"));
}

Flow<> WaitForTide(Event<>& tide) { co_await tide.Next(); }

TEST_F(LifecycleTest, StartCoreWaitsForEachFlowAndEndsAtAFailure) {
    Event<> tide;
    scene.Give(tide);
    Log::Capture log;
    scope.Start(Start({[](Container& scene) { AddStep(scene, Phase::StartCore, "First", WaitForTide); },
                       Write(Phase::StartCore, "First", "land"), Break(Phase::StartCore, anywhere),
                       Write(Phase::StartCore, "Last", "last")})
                    .StartCore());
    EXPECT_THAT(diary, ElementsAre());
    tide.Raise();
    EXPECT_THAT(diary, ElementsAre("land", "sea"));
    EXPECT_TRUE(log.Contains("Sea] sea level"));
}

TEST_F(LifecycleTest, AStepThatLacksAServiceStopsTheStart) {
    struct Moon {};
    auto install = [](Container& scene) { AddStep(scene, Phase::Tick, anywhere, [](Sea&, Moon&) {}); };
    EXPECT_THAT([&] { Start({install}); },
                ThrowsMessage<std::logic_error>(testing::AllOf(HasSubstr("Moon isn't bound, but needed in "),
                                                               HasSubstr("LifecycleTest.cpp, line "))));
}

TEST_F(LifecycleTest, AStepThatWouldNeverRunIsRefused) {
    EXPECT_THAT([&] { Start({Write(Phase::Tick, "Frist", "")}); },
                ThrowsMessage<std::logic_error>(HasSubstr("no place \"Frist\"")));
    EXPECT_THAT([&] { AddStep(scene, Phase::Tick, "First", WaitForTide); },
                ThrowsMessage<std::logic_error>(HasSubstr("only StartCore waits")));
}

}  // namespace
}  // namespace mapwright
