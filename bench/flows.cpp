// What a step costs with many flows waiting or many tweens running.
#include "CountedAllocations.h"
#include "engine/flow/Loop.h"
#include "engine/flow/Tween.h"

namespace mapwright {
namespace {

void MeasureSteps(benchmark::State& state, Loop& loop) {
    for (int i = 0; i < 3; ++i) loop.Step();
    CountedAllocations counted(state);
    for (auto _ : state) loop.Step();
}

Flow<> EveryFrame(int64_t& count) {
    while (true) {
        co_await NextFrame();
        ++count;
    }
}

void StepWithFlows(benchmark::State& state) {
    Loop loop;
    Scope scope;
    int64_t count = 0;
    for (int i = 0; i < 10000; ++i) scope.Start(EveryFrame(count));
    MeasureSteps(state, loop);
}
BENCHMARK(StepWithFlows)->Unit(benchmark::kMicrosecond);

void StepWithTweens(benchmark::State& state) {
    Loop loop;
    Scope scope;
    std::vector<Vec2> places(600);
    for (auto& place : places)
        Animate(scope, place, {100, 50}, 1, {.ease = Ease::OutBack, .cycles = TweenSettings::endless});
    MeasureSteps(state, loop);
}
BENCHMARK(StepWithTweens)->Unit(benchmark::kMicrosecond);

// Each tween is followed by another one.
void StepWithNewTweens(benchmark::State& state) {
    Loop loop;
    Scope scope;
    std::vector<float> values(600);
    std::function<void(float&)> start = [&](float& value) {
        Animate(scope, value, 0, 1, 0.1f).OnComplete([&] { start(value); });
    };
    for (auto& value : values) start(value);
    loop.Run(1);
    MeasureSteps(state, loop);
}
BENCHMARK(StepWithNewTweens)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace mapwright
