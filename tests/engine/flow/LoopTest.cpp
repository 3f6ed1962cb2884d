#include "engine/flow/Loop.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/base/Log.h"

namespace mapwright {
namespace {

using Lines = std::vector<std::string>;

class LoopTest : public testing::Test {
protected:
    Loop loop;
    Lines lines;
    Scope scope;
};

Flow<> TellWaits(Lines& lines) {
    co_await NextFrame();
    lines.push_back("frame");
    co_await NextLateTick();
    lines.push_back("late");
    co_await EndOfFrame();
    lines.push_back("end");
    co_await EndOfFrame();
    lines.push_back("next end");
}

TEST_F(LoopTest, AStepRunsItsPhasesInOrderAndWaitsBeforeHandlers) {
    scope.Start(TellWaits(lines));
    const std::pair<StepPhase, const char*> phases[] = {
        {StepPhase::Free, "Free"},         {StepPhase::Layout, "Layout"}, {StepPhase::EndOfFrame, "EndOfFrame"},
        {StepPhase::LateTick, "LateTick"}, {StepPhase::Tick, "Tick"},     {StepPhase::Tweens, "Tweens"},
        {StepPhase::Input, "Input"}};
    for (auto [phase, name] : phases) scope.Add(loop.On(phase, [this, name = name] { lines.push_back(name); }));
    loop.Step();
    EXPECT_EQ(lines,
              (Lines{"Input", "Tweens", "frame", "Tick", "late", "LateTick", "end", "EndOfFrame", "Layout", "Free"}));
    loop.Step();
    EXPECT_EQ(lines[14], "next end");
}

Flow<> TellTicks(Loop& loop, Lines& lines) {
    auto tick = Every(1);
    while (true) {
        co_await tick;
        lines.push_back(fmt::format("{:.1f}", loop.Seconds()));
        co_await Seconds(0.4f);
    }
}

TEST_F(LoopTest, TicksStartAgainWhenTheirConsumerAsks) {
    loop.Run(0.5f);
    scope.Start(TellTicks(loop, lines));
    loop.Run(4);
    EXPECT_EQ(lines, (Lines{"1.5", "2.9", "4.3"}));
}

TEST_F(LoopTest, AFailingTickIsLoggedAndCalledAgain) {
    Log::Capture log;
    int others = 0;
    scope.Add(loop.On(StepPhase::Tick, [](float) { throw std::runtime_error("tick failed"); }));
    scope.Add(loop.On(StepPhase::Tick, [&] { ++others; }));
    loop.Step();
    loop.Step();
    EXPECT_EQ(others, 2);
    EXPECT_EQ(log.Take().size(), 2u);
}

TEST_F(LoopTest, ASlowLoopKeepsUpAndAfterAPauseTakesOnlyAFewSteps) {
    EXPECT_EQ(loop.Advance(0.010), 0);
    EXPECT_EQ(loop.Advance(0.010), 1);
    EXPECT_EQ(loop.Advance(0.047), 3);
    EXPECT_EQ(loop.Advance(0.200), 12) << "at 5 frames a second the game is as fast as the clock";
    EXPECT_EQ(loop.Advance(3600), 4);
    EXPECT_EQ(loop.Advance(0.001), 0);
    EXPECT_EQ(loop.StepCount(), 20);
}

Flow<> WorkElsewhere(Lines& lines) {
    auto here = std::this_thread::get_id();
    bool elsewhere = co_await OnWorker([=] { return std::this_thread::get_id() != here; });
    lines.push_back(elsewhere && std::this_thread::get_id() == here ? "back" : "wrong thread");
    try {
        co_await OnWorker([] { throw std::runtime_error("unreadable"); });
    } catch (const std::exception& error) { lines.push_back(error.what()); }
}

TEST_F(LoopTest, WorkOnAnotherThreadComesBackAtTheStartOfAStep) {
    scope.Start(WorkElsewhere(lines));
    EXPECT_TRUE(lines.empty());
    loop.Step();
    EXPECT_EQ(lines, (Lines{"back"}));
    loop.Step();
    EXPECT_EQ(lines, (Lines{"back", "unreadable"}));
    scope.Start(WorkElsewhere(lines));
    scope.End();
    loop.Step();
    EXPECT_EQ(lines.size(), 2u);
}

TEST_F(LoopTest, ARefreshRunsOnceInTheNextFrame) {
    int runs = 0;
    auto refresh = std::make_unique<Refresh>([&] { ++runs; });
    refresh->Mark();
    refresh->Mark();
    EXPECT_EQ(runs, 0);
    loop.Run(0.1f);
    EXPECT_EQ(runs, 1);
    refresh->Mark();
    refresh.reset();
    loop.Run(0.1f);
    EXPECT_EQ(runs, 1);
}

}  // namespace
}  // namespace mapwright
