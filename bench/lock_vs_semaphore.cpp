// What it costs to guard each insertion into a list, when no other thread wants that list.
#include <benchmark/benchmark.h>

#include <mutex>
#include <semaphore>
#include <vector>

namespace {

constexpr int iterations = 100'000;

template <class Insert>
void FillList(benchmark::State& state, Insert insert) {
    std::vector<int> list;
    list.reserve(1'000'000);
    for (auto _ : state) {
        list.clear();
        for (int i = 0; i < iterations; ++i) insert(list, i);
        benchmark::ClobberMemory();
    }
    state.counters["elements"] = static_cast<double>(list.size());
}

void SemaphoreWithOneSlot(benchmark::State& state) {
    std::binary_semaphore semaphore(1);
    FillList(state, [&](std::vector<int>& list, int number) {
        semaphore.acquire();
        list.push_back(number);
        semaphore.release();
    });
}
BENCHMARK(SemaphoreWithOneSlot)->Unit(benchmark::kMillisecond);

void Lock(benchmark::State& state) {
    std::mutex mutex;
    FillList(state, [&](std::vector<int>& list, int number) {
        std::lock_guard lock(mutex);
        list.push_back(number);
    });
}
BENCHMARK(Lock)->Unit(benchmark::kMillisecond);

}  // namespace
