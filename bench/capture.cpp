#include <benchmark/benchmark.h>

#include "app/CaptureWithoutWindow.h"
#include "engine/base/Random.h"
#include "engine/data/TemporaryFolder.h"
#include "features/capture/bots/CtBotService.h"

using namespace mapwright;

namespace {

constexpr std::int64_t threeDays = 3 * 86'400;

// The hardest bot takes some 200 hexes in that time.
void ReplayingThreeDaysOfAbsence(benchmark::State& state) {
    Random::Seed(1);
    for (auto _ : state) {
        state.PauseTiming();
        TemporaryFolder folder;
        auto level = std::make_unique<CaptureWithoutWindow>("CT Level 6", Files(folder.Path()), 0);
        state.ResumeTiming();
        level->Get<CtBotService>().ReturnAfter(threeDays, threeDays);
        state.PauseTiming();
        int turns = 0;
        for (auto& bot : level->Get<CtBotService>().Bots()) turns += bot.Data().turnCount;
        state.counters["captures"] = turns;
        level.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(ReplayingThreeDaysOfAbsence)->Unit(benchmark::kMillisecond);

// What a bot's turn adds to a frame.
void TurnOfABot(benchmark::State& state) {
    Random::Seed(1);
    TemporaryFolder folder;
    CaptureWithoutWindow level("CT Level 6", Files(folder.Path()), threeDays);
    for (auto _ : state) level.Get<CtBotService>().Bots().front().ActivateBotAction();
}
BENCHMARK(TurnOfABot)->Unit(benchmark::kMicrosecond);

}  // namespace
