// What one of the largest levels costs when all of it is built: a frame of the real game with the whole HUD, drawn
// completely without a graphics card; its memory over many frames; and loading it.
#include "CountedAllocations.h"
#include "HeadlessApplication.h"
#include "app/StartGame.h"
#include "debug/AutoPlayer.h"
#include "debug/UiSamples.h"
#include "engine/device/HeapMemory.h"
#include "engine/draw/PicturesOnWorkers.h"
#include "features/guides/OnlyGuides.h"
#include "services/core/ids/ContentNames.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "shell/ui/Navigator.h"
#include "world/connections/DragCamera.h"

namespace mapwright {
namespace {

using Clock = std::chrono::steady_clock;

constexpr const char* chain = R"({"data": [{"levelName": "Level 55"}]})";

struct BuiltLevel {
    BuiltLevel() {
        SetPicturesDrawnOnWorkers(true);  // as in a window
        auto config = KwoWrapperGameConfig::Load(Files());
        config.levelChain = chain;
        StartGame(application, {.application = {[&](Container& services) { services.Keep(config); }},
                                .gameplay = {InstallUiSamples, OnlyGuides({})}});
        if (!ReachMap(application)) throw std::runtime_error("The map doesn't start");
        application.commands.Run("mute_offers 1");
        application.commands.Run("full_hud");
        application.input.Press(0, {540, 100});  // while a finger rests, few windows open by themselves
        application.loop.Run(5);
        Build();
        application.commands.Run("boost speed");
        application.commands.Run("boost income");
        for (int i = 0; i < 600; ++i) Frame();
    }

    Container& Scene() { return application.scenes.Active()->container; }

    // Opens all land, and builds the lines and upgrades of a player who lacks nothing.
    void Build() {
        auto& map = Scene().Get<Map>();
        for (int sector = 2; sector <= map.MaxSector(); ++sector)
            std::ignore = Scene().Get<TryUnlockSectorCommand>().TryUnlockSector(sector, UnlockMode::Force);
        for (auto& tile : map.Tiles())
            if (!tile.open) Scene().Get<OpenHexCommand>().OpenHexForFree(tile.hex);
        auto& wallet = Scene().Get<WalletService>();
        wallet.Accrue(PriceAward{wallet.Coin().Resource(), 1'000'000'000'000}, "bench");
        for (int second = 0; second < 180; ++second) {
            AutoPlayer player(Scene(), [](double) {});  // a new one, since each rests for a minute after some lines
            while (player.DoSomething()) {}
            application.loop.Run(1);
            Scene().Get<Navigator>().CloseAll();
        }
    }

    void Frame() {
        application.loop.Step();
        application.Draw();
    }

    HeadlessApplication application;
};

enum View { Usual, Farthest, FarthestDragged };

void Frame(benchmark::State& state, View view) {
    BuiltLevel level;
    auto& camera = level.Scene().Get<DragCamera>();
    camera.SetCameraSize(view == Usual ? camera.BaseOrthographicSize() : camera.CameraSizeSettings().max);
    for (int i = 0; i < 60; ++i) level.Frame();
    double time = 0;
    std::vector<double> frames;
    frames.reserve(100'000);
    CountedAllocations allocations(state);
    for (auto _ : state) {
        if (view == FarthestDragged) camera.MoveCameraToHex(FractionalHex(3 * std::sin(time += 0.02), 0));
        const auto start = Clock::now();
        level.Frame();
        frames.push_back(std::chrono::duration<double, std::milli>(Clock::now() - start).count());
    }
    std::ranges::sort(frames);
    state.counters["median_ms"] = frames[frames.size() / 2];
    state.counters["slowest_of_100_ms"] = frames[frames.size() * 99 / 100];
    state.counters["triangles"] =
        static_cast<double>(std::as_const(level.application.painter).List().Indices().size()) / 3;
}
BENCHMARK_CAPTURE(Frame, usual_view, Usual)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, farthest_view, Farthest)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(Frame, farthest_view_dragged, FarthestDragged)->Unit(benchmark::kMicrosecond);

// The growth of memory in ten minutes, after a first one in which caches fill.
void TenMinutes(benchmark::State& state) {
    constexpr int minute = 3600;
    BuiltLevel level;
    for (int i = 0; i < minute; ++i) level.Frame();
    const std::size_t before = HeapMemory::Now().allocated;
    for (auto _ : state)
        for (int i = 0; i < 10 * minute; ++i) level.Frame();
    state.counters["grown_kB"] =
        (static_cast<double>(HeapMemory::Now().allocated) - static_cast<double>(before)) / 1024;
}
BENCHMARK(TenMinutes)->Unit(benchmark::kMillisecond)->Iterations(1);

// The longest frame while the game leaves the map and loads it again, with everything rebuilt from the saves.
void Loading(benchmark::State& state) {
    BuiltLevel level;
    for (auto _ : state) {
        auto* old = level.application.scenes.Active();
        level.application.commands.Run("scene Gameplay");
        double longest = 0;
        for (int framesOnTheMap = 0; framesOnTheMap < 60;) {
            const auto start = Clock::now();
            level.Frame();
            longest = std::max(longest, std::chrono::duration<double>(Clock::now() - start).count());
            auto* scene = level.application.scenes.Active();
            if (scene && scene != old && scene->name == Constants::Scene::GAMEPLAY) ++framesOnTheMap;
        }
        state.SetIterationTime(longest);
    }
}
BENCHMARK(Loading)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(10);

}  // namespace
}  // namespace mapwright
