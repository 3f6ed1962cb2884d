// What saving costs the main thread: 35 records of together 500 KB, of which a few change between two saves.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <deque>

#include "engine/data/TemporaryFolder.h"
#include "services/persistence/PlayStateData.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {
namespace {

struct Game {
    Game() {
        for (int number = 0; number < 35; ++number) {
            auto& record = records.emplace_back(saves, "record" + std::to_string(number));
            for (int hex = 0; hex < 830; ++hex) record->openTiles.Add({hex, number});
        }
        saves.Commit();
    }
    void Play() {
        for (auto& record : records) ++record->completedQuestsAmount;
    }

    TemporaryFolder folder;
    DatabaseService database{folder.Path()};
    SaveService saves{database};
    std::deque<SaveSlot<PlayStateData>> records;
};

// What this thread really worked, whoever else the machine works for.
double OwnMilliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
}

void PeriodicSave(benchmark::State& state) {
    Game game;
    double now = UptimeSeconds();
    std::vector<double> frames;
    for (auto _ : state) {
        game.Play();
        now += 11;
        for (int frame = 0; frame < 40; ++frame) {
            const double start = OwnMilliseconds();
            game.saves.Tick(now);
            frames.push_back(OwnMilliseconds() - start);
        }
    }
    state.counters["worst frame in ms"] = std::ranges::max(frames);
}
BENCHMARK(PeriodicSave)->Unit(benchmark::kMillisecond);

void FullSave(benchmark::State& state) {
    Game game;
    for (auto _ : state) {
        game.Play();
        game.saves.Commit();
    }
}
BENCHMARK(FullSave)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
}  // namespace mapwright
