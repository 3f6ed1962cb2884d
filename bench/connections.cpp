#include <benchmark/benchmark.h>

#include "world/connections/SmallMap.h"

using namespace mapwright;

// 64 buildings send goods along 200 lines, with about 1,700 units in flight.
static void ConnectionsTick(benchmark::State& state) {
    SmallMap field(30);
    std::vector<Building*> senders, receivers;
    for (int i = 0; i < 64; ++i) senders.push_back(&field.Build("warehouse", {i % 8 - 4, i / 8 - 4}));
    for (int i = 0; i < 200; ++i) receivers.push_back(&field.Build("city", {i % 20 - 10, 5 + i / 20}));
    for (auto* sender : senders) {
        sender->storages[0]->infinite = true;
        sender->connectable.transferInterval = 1.5f;
    }
    for (std::size_t i = 0; i < receivers.size(); ++i) field.connections.Create(*senders[i % 64], *receivers[i]);
    field.Play(60);
    for (auto _ : state) field.Play(1 / 60.f);
    state.counters["flying"] = static_cast<double>(field.connections.FlyingResources().size());
}
BENCHMARK(ConnectionsTick)->Unit(benchmark::kMicrosecond);
