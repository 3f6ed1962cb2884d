// What saving costs the main thread: 35 records with 50 KB in total, as in a long game, and with ten times that.
#include <benchmark/benchmark.h>

#include <deque>

#include "engine/data/TemporaryFolder.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/PlayStateData.h"
#include "services/persistence/SaveService.h"
#include "services/persistence/SaveSlot.h"

namespace mapwright {
namespace {

struct Game {
    explicit Game(std::int64_t kilobytes) {
        for (int number = 0; number < 35; ++number) {
            auto& record = records.emplace_back(saves, "record" + std::to_string(number));
            for (int hex = 0; hex < kilobytes * 83 / 50; ++hex) record->openTiles.Add({{hex, number}});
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

void Commit(benchmark::State& state) {
    Game game(state.range(0));
    for (auto _ : state) {
        game.Play();
        game.saves.Commit();
    }
}
BENCHMARK(Commit)->Arg(50)->Arg(500)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace mapwright
