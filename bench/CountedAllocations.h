#pragma once
#include <benchmark/benchmark.h>

#include <cstdint>
#include <cstdlib>
#include <new>

// Counts how often each iteration of a benchmark allocates memory, from here to the end of the block.
class CountedAllocations {
public:
    explicit CountedAllocations(benchmark::State& state) : state_(state) {}
    ~CountedAllocations() {
        const auto count = static_cast<double>(all - before_);
        state_.counters["allocations"] = {count, benchmark::Counter::kAvgIterations};
    }
    CountedAllocations(const CountedAllocations&) = delete;
    CountedAllocations& operator=(const CountedAllocations&) = delete;

    inline static std::int64_t all = 0;

private:
    benchmark::State& state_;
    std::int64_t before_ = all;
};

// These operators replace those of the whole program, so only one of its source files may include this header.
[[gnu::noinline]] void* operator new(std::size_t size) {
    ++CountedAllocations::all;
    if (void* memory = std::malloc(size)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }
