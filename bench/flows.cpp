// What a step costs when much waits and moves.
#include <benchmark/benchmark.h>

#include <cstdlib>
#include <new>

#include "engine/Loop.h"
#include "engine/Tween.h"

namespace {
int64_t allocations = 0;
}

[[gnu::noinline]] void* operator new(size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, size_t) noexcept { std::free(memory); }

namespace mapwright {
namespace {

void MeasureSteps(benchmark::State& state, Loop& loop) {
    for (int i = 0; i < 3; ++i) loop.Step();
    const auto before = allocations;
    for (auto _ : state) loop.Step();
    state.counters["allocations"] = static_cast<double>(allocations - before) / static_cast<double>(state.iterations());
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
