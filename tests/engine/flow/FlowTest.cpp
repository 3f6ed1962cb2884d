#include "engine/flow/Flow.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/flow/Loop.h"
#include "engine/flow/Signals.h"
#include "engine/flow/Value.h"

namespace mapwright {
namespace {

using Lines = std::vector<std::string>;

struct Farewell {
    Lines& lines;
    std::string text;
    ~Farewell() { lines.push_back(text); }
};

class FlowTest : public testing::Test {
protected:
    Loop loop;
    Lines lines;
    Event<int> event;
    Scope scope;
};

Flow<> Sum(Event<int>& event, int& sum) {
    while (true) sum += co_await event.Next();
}

Flow<int> Hear(Event<int>& event, Lines& lines, std::string text) {
    const int heard = co_await event.Next();
    lines.push_back(std::move(text));
    co_return heard;
}
struct Parcel {
    std::string text;
    std::vector<int> numbers;
};
Flow<int> Hear(Event<int>& event, Lines& lines, Parcel parcel) { return Hear(event, lines, parcel.text); }
Flow<int> Hear(Event<int>& event, Lines& lines, std::function<std::string()> tell) {
    return Hear(event, lines, tell());
}

// Some compilers never start flows like these, or free their texts twice. None of these may have a local variable.
TEST_F(FlowTest, TheCompilerGetsEveryShapeOfWaitRight) {
    static const std::string text(100, 'a');  // too long to lie in the string itself
    const std::pair<const char*, Flow<> (*)(Event<int>&, Lines&)> shapes[] = {
        {"if",
         [](Event<int>& event, Lines& lines) -> Flow<> {
             if (co_await event.Next()) lines.push_back(text);
         }},
        {"switch",
         [](Event<int>& event, Lines& lines) -> Flow<> {
             switch (co_await event.Next()) {
                 case 1:
                     lines.push_back(text);
             }
         }},
        {"while",
         [](Event<int>& event, Lines& lines) -> Flow<> {
             while (co_await event.Next()) lines.push_back(text);
         }},
        {"braces",
         [](Event<int>& event, Lines& lines) -> Flow<> { co_await Hear(event, lines, Parcel{text, {1, 2, 3}}); }},
        {"lambda",
         [](Event<int>& event, Lines& lines) -> Flow<> { co_await Hear(event, lines, [own = text] { return own; }); }},
        {"choice",
         [](Event<int>& event, Lines& lines) -> Flow<> {
             co_await Hear(event, lines, lines.empty() ? text : std::string(200, 'b'));
         }},
    };
    for (auto [name, shape] : shapes) {
        lines.clear();
        const auto running = scope.Start(shape(event, lines));
        event.Raise(1);
        event.Raise(0);
        EXPECT_EQ(lines, Lines{text}) << name;
        EXPECT_TRUE(running.IsOver()) << name;
    }
}

TEST_F(FlowTest, WaiterIsResumedInsideTheRaiseUntilItsScopeEnds) {
    int sum = 0;
    scope.Start(Sum(event, sum));
    event.Raise(2);
    event.Raise(3);
    EXPECT_EQ(sum, 5);
    scope.End();
    event.Raise(4);
    EXPECT_EQ(sum, 5);
    scope.Start(Sum(event, sum));
    event.Raise(5);
    EXPECT_EQ(sum, 5) << "a flow started in an ended scope runs no line";
}

Flow<> Inner(Event<int>& event, Lines& lines) {
    Farewell farewell{lines, "inner"};
    co_await event.Next();
    lines.push_back("never");
}
Flow<> Outer(Event<int>& event, Lines& lines) {
    Farewell first{lines, "outer first"};
    Farewell second{lines, "outer second"};
    co_await Inner(event, lines);
}

TEST_F(FlowTest, EndingAScopeDestroysLocalsInReverseOrderAndTheLastFlowFirst) {
    scope.Start(Outer(event, lines));
    scope.Start(Inner(event, lines));
    scope.End();
    EXPECT_EQ(lines, (Lines{"inner", "inner", "outer second", "outer first"}));
}

Flow<> EndOwnScope(Scope& scope, Lines& lines) {
    Farewell farewell{lines, "locals"};
    scope.End();
    lines.push_back("runs on");
    co_await NextFrame();
    lines.push_back("never");
}
Flow<> EndOwnScopeLater(Scope& scope, Lines& lines) {
    co_await NextFrame();
    co_await EndOwnScope(scope, lines);
}

TEST_F(FlowTest, AFlowThatEndsItsOwnScopeRunsOnToItsNextWait) {
    scope.Start(EndOwnScope(scope, lines));
    EXPECT_EQ(lines, (Lines{"runs on", "locals"}));
    lines.clear();
    scope = Scope();
    scope.Start(EndOwnScopeLater(scope, lines));
    loop.Step();
    EXPECT_EQ(lines, (Lines{"runs on", "locals"}));
    loop.Step();
    EXPECT_EQ(lines.size(), 2u);
}

TEST_F(FlowTest, AScopeEndsWithTheFirstOfThoseItHangsFrom) {
    Scope scene, window;
    scope.EndWith(scene);
    scope.EndWith(window);
    scope.Start(Inner(event, lines));
    scope.Add(event.Connect([&] { lines.push_back("heard"); }));
    auto told = scope.Ended().Connect([&] { lines.push_back("ended"); });
    window.End();
    event.Raise(1);
    scene.End();
    EXPECT_EQ(lines, (Lines{"inner", "ended"}));
    Scope late;
    late.EndWith(scene);
    EXPECT_TRUE(late.HasEnded());
}

Flow<int> Fail() {
    co_await NextFrame();
    throw std::runtime_error("no such level");
}
Flow<> CatchAndFail(Lines& lines) {
    try {
        co_await Fail();
    } catch (const std::exception& error) { lines.push_back(error.what()); }
    co_await Fail();
}

TEST_F(FlowTest, AFailureReachesTheCallerAndAtLastTheLog) {
    Log::Capture log;
    auto running = scope.Start(CatchAndFail(lines));
    loop.Run(0.1f);
    EXPECT_EQ(lines, (Lines{"no such level"}));
    EXPECT_TRUE(log.Contains("[Flow] no such level"));
    EXPECT_TRUE(running.IsOver());
}

Flow<> Await(RunningFlow running, Lines& lines) { lines.push_back(co_await running ? "finished" : "ended"); }

TEST_F(FlowTest, ManyMayWaitForOneRunningFlowWithoutOwningIt) {
    auto running = scope.Start(Inner(event, lines));
    Scope waiters, others;
    waiters.Start(Await(running, lines));
    others.Start(Await(running, lines));
    waiters.End();
    EXPECT_FALSE(running.IsOver());
    event.Raise(1);
    others.Start(Await(running, lines));
    EXPECT_EQ(lines, (Lines{"never", "inner", "finished", "finished"}));
    lines.clear();
    others.Start(Await(scope.Start(Inner(event, lines)), lines));
    scope.End();
    others.Start(Await({}, lines));  // there is no flow to wait for
    EXPECT_EQ(lines, (Lines{"inner", "ended", "ended"}));
}

// --- events ---

TEST_F(FlowTest, HandlersMayComeAndGoDuringARaise) {
    Connection second, late;
    auto first = event.Connect([&](int value) {
        lines.push_back("first " + std::to_string(value));
        second.Close();
        late = event.Connect([&] { lines.push_back("late"); });
    });
    second = event.Connect([&] { lines.push_back("second"); });
    event.Raise(1);
    EXPECT_EQ(lines, (Lines{"first 1"}));
    first.Close();
    event.Raise(2);
    EXPECT_EQ(lines, (Lines{"first 1", "late"}));
}

TEST_F(FlowTest, AClosedLineHoldsNothingOnceItsHandlerHasReturned) {
    auto held = std::make_shared<std::string>("held");
    const std::weak_ptr<std::string> watched = held;
    auto idle = event.Connect([held] {});
    Connection own;
    own = event.Connect([&own, held = std::move(held), this] {
        own.Close();
        lines.push_back(*held);
    });
    idle.Close();
    EXPECT_EQ(watched.use_count(), 1);
    event.Raise(1);
    EXPECT_EQ(lines, (Lines{"held"}));
    EXPECT_TRUE(watched.expired());
}

TEST_F(FlowTest, AnEventMayDieInItsOwnRaiseAndCallNewestFirst) {
    auto dying = std::make_unique<Event<std::string, int>>(CallOrder::NewestFirst);
    auto first = dying->Connect([&](const std::string& text, int) { lines.push_back("old " + text); });
    auto second = dying->Connect([&](const std::string& text) {
        dying.reset();
        lines.push_back("new " + text);
    });
    dying->Raise("window", 1);
    EXPECT_EQ(lines, (Lines{"new window", "old window"}));
}

Flow<> Tell(Event<int>& event, Lines& lines) { lines.push_back("waiter " + std::to_string(co_await event.Next())); }

TEST_F(FlowTest, WaitersGoOnAfterAllHandlersAndSurviveAFailedOne) {
    scope.Start(Tell(event, lines));
    bool fails = true;
    auto handler = event.Connect([&] {
        if (std::exchange(fails, false)) throw std::runtime_error("broken");
        lines.push_back("handler");
        scope.Start(Tell(event, lines));  // hears the next raise
    });
    EXPECT_THROW(event.Raise(1), std::runtime_error);
    event.Raise(2);
    EXPECT_EQ(lines, (Lines{"handler", "waiter 2"}));
}

struct TileOpened {
    int tile;
};
struct TileClosed {};

TEST_F(FlowTest, SignalsAreFoundByTheirType) {
    Signals signals, others;
    int tile = 0;
    auto connection = signals.Get<TileOpened>().Connect([&](const TileOpened& signal) { tile += signal.tile; });
    signals.Get<TileClosed>().Raise({});
    others.Get<TileOpened>().Raise({10});
    signals.Get<TileOpened>().Raise({3});
    EXPECT_EQ(tile, 3);
}

// --- results and values ---

Flow<> AwaitResult(OneShot<int>& result, Lines& lines) { lines.push_back(std::to_string(co_await result)); }

TEST_F(FlowTest, AOneShotCompletesOnceAndMayDieMeanwhile) {
    auto result = std::make_unique<OneShot<int>>();
    scope.Start(AwaitResult(*result, lines));
    EXPECT_TRUE(result->Complete(4));
    EXPECT_FALSE(result->Complete(5));
    scope.Start(AwaitResult(*result, lines));
    EXPECT_EQ(lines, (Lines{"4", "4"}));
}

Flow<> Follow(Value<int>& value, Lines& lines) {
    auto changes = value.Follow();
    while (true) {
        lines.push_back("flow " + std::to_string(co_await changes.Next()));
        co_await NextFrame();
    }
}

TEST_F(FlowTest, AValueTellsThePresentAndEveryWrite) {
    Value<int> value(1);
    auto connection = value.Connect([&](int now) { lines.push_back("handler " + std::to_string(now)); });
    value.Set(1);
    EXPECT_EQ(lines, (Lines{"handler 1", "handler 1"}));
    connection.Close();
    lines.clear();
    scope.Start(Follow(value, lines));
    value.Set(2);
    value.Set(3);
    loop.Run(0.1f);
    value.Set(3);
    EXPECT_EQ(lines, (Lines{"flow 1", "flow 3", "flow 3"}));
}

// --- flows together ---

Flow<int> Count(int frames, Lines& lines) {
    Farewell farewell{lines, "left " + std::to_string(frames)};
    co_await Frames(frames);
    co_return frames;
}
Flow<> RunAll(Event<int>& event, Lines& lines) {
    auto [one, nothing, three, raised] = co_await All(Count(1, lines), Seconds(0.05f), Count(2, lines), event.Next());
    lines.push_back(std::to_string(one + three + raised));
}
Flow<> RunAny(Event<int>& event, Lines& lines) {
    int first = co_await Any(Count(3, lines), event.Next(), Count(1, lines), Until([] { return false; }));
    lines.push_back("first " + std::to_string(first));
}
Flow<> RunFailing(Lines& lines) {
    try {
        co_await All(Fail(), Count(5, lines));
    } catch (const std::exception&) { lines.push_back("failed"); }
}

TEST_F(FlowTest, AllWaitsForEveryoneAndAnyEndsTheRest) {
    scope.Start(RunAll(event, lines));
    loop.Run(0.1f);
    EXPECT_EQ(lines, (Lines{"left 1", "left 2"}));
    event.Raise(4);
    EXPECT_EQ(lines.back(), "7");
    lines.clear();
    scope.Start(RunAny(event, lines));
    loop.Step();
    EXPECT_EQ(lines, (Lines{"left 1", "left 3", "first 2"}));
    lines.clear();
    scope.Start(RunFailing(lines));
    loop.Step();
    EXPECT_EQ(lines, (Lines{"left 5", "failed"}));
}

Flow<> WinAndRunOn(OneShot<>& won, const std::string& text, Lines& lines) {
    co_await NextFrame();
    won.Complete();  // decides the group while this member runs
    lines.push_back("still sees " + text);
    co_await NextFrame();
    lines.push_back("never");
}
Flow<> HostOfALoser(Lines& lines) {
    OneShot<> won;
    std::string text = "a text too long to be stored in place";
    co_await Any(WinAndRunOn(won, text, lines), won);
    lines.push_back("host");
}
Flow<> CloseWindowInside(Scope& scope, Lines& lines) {
    std::string text = "another text too long to be stored in place";
    OneShot<> never;
    Farewell farewell{lines, "host left"};
    co_await All(
        [](Scope& scope, std::string& text, Lines& lines) -> Flow<> {
            co_await NextFrame();
            scope.End();
            lines.push_back("still sees " + text);
        }(scope, text, lines),
        never);
}

TEST_F(FlowTest, AMemberThatRunsKeepsWhatItRefersTo) {
    scope.Start(HostOfALoser(lines));
    loop.Run(0.1f);
    EXPECT_EQ(lines, (Lines{"still sees a text too long to be stored in place", "host"}));
    lines.clear();
    scope.Start(CloseWindowInside(scope, lines));
    loop.Run(0.1f);
    EXPECT_EQ(lines, (Lines{"still sees another text too long to be stored in place", "host left"}));
}

Flow<> ShowWithin(Scope& window, Lines& lines, int frames) {
    bool finished = co_await Within(window, [](int frames) -> Flow<> { co_await Frames(frames); }(frames));
    lines.push_back(finished ? "finished" : "window closed");
}

TEST_F(FlowTest, WithinEndsWithTheScopeAndItsCallerGoesOn) {
    Scope window;
    scope.Start(ShowWithin(window, lines, 1));
    scope.Start(ShowWithin(window, lines, 100));
    loop.Step();
    EXPECT_EQ(lines, (Lines{"finished"}));
    window.End();
    scope.Start(ShowWithin(window, lines, 1));
    EXPECT_EQ(lines, (Lines{"finished", "window closed", "window closed"}));
}

}  // namespace
}  // namespace mapwright
