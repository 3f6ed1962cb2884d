#include "CountedAllocations.h"
#include "SmallLevel.h"
#include "debug/AutoPlayer.h"

using namespace mapwright;

namespace {

// 2,000 hexes and 400 buildings. 64 warehouses send goods to 64 cities, with about 1,500 units on their way.
class LargeLevel : public SmallLevel {
public:
    static constexpr int width = 50, height = 40;

    LargeLevel() {
        map.tiles.clear();
        for (int i = 0; i < width * height; ++i) {
            auto& tile = map.tiles.emplace_back();
            tile.q = i % width;
            tile.r = i / width;
            tile.open = true;
            tile.sector = 1;
        }
        for (int i = 0; i < 64; ++i) {
            Hex from{i % 16 * 3, i / 16 * 8};
            Place("Warehouse", from);
            Place("City", from + Hex{0, 5});
            auto& stock = map.warehousesData.emplace_back();
            stock.q = from.q;
            stock.r = from.r;
            stock.resourcesOnInit.push_back({{"wood", 1'000'000'000}});
        }
        for (int i = 0; i < 400 - 128; ++i) Place(i % 2 ? "Forest" : "Sawmill", {i % 16 * 3 + 1, i / 16 * 2});
    }

    LevelWithoutWindow& LoadAndConnect() {
        auto& level = Load();
        auto& buildings = level.Get<Buildings>().All();
        for (std::size_t i = 0; i < 128; i += 2) level.Get<ConnectionsService>().Create(buildings[i], buildings[i + 1]);
        level.Play(20);
        return level;
    }
};

void FrameOfALargeLevel(benchmark::State& state) {
    LargeLevel large;
    auto& level = large.LoadAndConnect();
    {
        CountedAllocations counted(state);
        for (auto _ : state) level.Step();
    }
    state.counters["flying"] = static_cast<double>(level.Get<ConnectionsService>().FlyingResources().size());
    state.counters["buildings"] = static_cast<double>(level.Get<Buildings>().All().size());
}
BENCHMARK(FrameOfALargeLevel)->Unit(benchmark::kMicrosecond);

// From the files to the running level, with all services.
void LoadingALargeLevel(benchmark::State& state) {
    LargeLevel large;
    for (auto _ : state) {
        large.Load();
        state.PauseTiming();
        large.Close();
        state.ResumeTiming();
    }
}
BENCHMARK(LoadingALargeLevel)->Unit(benchmark::kMillisecond);

void PriceOfTheNextHex(benchmark::State& state) {
    LargeLevel large;
    large.map.tiles.back().open = false;
    auto& level = large.Load();
    auto& prices = level.Get<ITilePriceCalculationService>();
    auto& tile = level.GetMap().Tiles().back();
    for (auto _ : state) {
        benchmark::DoNotOptimize(prices.CalculateNextTilePrice(tile));
        benchmark::DoNotOptimize(level.GetMap().AreAllTilesOpenInSector(1));
    }
}
BENCHMARK(PriceOfTheNextHex);

// With a player who builds all there is to build.
void AnHourOfTheFirstLevel(benchmark::State& state) {
    for (auto _ : state) {
        TemporaryFolder folder;
        LevelWithoutWindow level("Level 1", Files(folder.Path()));
        AutoPlayer(level).Play(3600);
        level.Play(3600 - level.Get<Buildings>().now);
    }
}
BENCHMARK(AnHourOfTheFirstLevel)->Unit(benchmark::kMillisecond);

}  // namespace
