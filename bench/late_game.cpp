// What a late game costs, with village, advisors, cards and three events running: the start up to the map, the opening
// of each window on both maps, a frame and a save. Only the main thread's work counts, up to the list that the renderer
// gets.
#include <benchmark/benchmark.h>

#include <ctime>
#include <ranges>

#include "app/StartGame.h"
#include "debug/InstallDebug.h"
#include "engine/base/Log.h"
#include "engine/data/TemporaryFolder.h"
#include "engine/draw/PicturesOnWorkers.h"
#include "engine/run/Tester.h"
#include "features/guides/OnlyGuides.h"
#include "services/core/ids/ContentNames.h"
#include "services/persistence/SaveService.h"
#include "shell/ui/ScreenStack.h"

namespace mapwright {
namespace {

class Stopwatch {
public:
    double Seconds() const { return Now() - start_; }

private:
    static double Now() {
        timespec time{};
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
    }
    double start_ = Now();
};

class Game {
public:
    explicit Game(const std::filesystem::path& save)
        : application_({.screen = {.mode = ScreenMode::Headless}, .dataFolder = save}) {
        auto modules = DebugModules();
        for (auto* scene : {&modules.gameplay, &modules.capture}) scene->push_back(OnlyGuides({}));
        StartGame(application_, modules);
        if (!ReachMap(application_)) throw std::runtime_error("The map doesn't start");
        Frame();
    }

    std::string Do(std::string_view command) { return application_.commands.Run(command); }
    void GoTo(std::string_view scene) {
        if (application_.scenes.Active()->name != scene) Do(fmt::format("scene {}", scene));
        if (!application_.loop.RunUntil([&] { return application_.scenes.Active()->name == scene; }))
            throw std::runtime_error(fmt::format("The scene {} doesn't start", scene));
    }
    // Plays until greetings, the camera's zoom and the tour of a first visit are over.
    void Settle() {
        for (int i = 0; i < 30; ++i) {
            application_.loop.Run(1);
            Get<ScreenStack>().PopAll();
        }
        for (int i = 0; i < 60; ++i) Frame();
    }
    void Frame() {
        application_.loop.Step();
        application_.painter.Begin({1080, 1920}, 1);
        application_.stage.Draw(application_.painter);
    }
    std::size_t MemoryBytes() const { return application_.screen.Figures().memoryBytes; }
    template <class Service>
    Service& Get() {
        return application_.scenes.Active()->container.Get<Service>();
    }

private:
    Application application_;
    Tester tester_{application_};
};

// A fresh copy of a late save, which is made by playing only once.
class LateSave : public TemporaryFolder {
public:
    LateSave() {
        static const PlayedSave played;
        std::filesystem::copy(played.Path(), Path(), std::filesystem::copy_options::recursive);
    }

private:
    struct PlayedSave : TemporaryFolder {
        PlayedSave() {
            Game game(Path());
            for (auto* command : {"finish_levels 64", "run 5", "total_sectors 200", "open_hub", "coins 100000000",
                                  "autoplay 30", "run 1", "skip_time 259200"})  // the territory event has begun
                game.Do(command);
            game.GoTo(Constants::Scene::CAPTURE_TERRITORIES);
            game.Settle();
            game.GoTo(Constants::Scene::GAMEPLAY);
            game.Settle();
        }
    };
};

void Start(benchmark::State& state) {
    const LateSave save;
    for (auto _ : state) {
        const Stopwatch watch;
        Game game(save.Path());
        state.SetIterationTime(watch.Seconds());
    }
}
BENCHMARK(Start)->UseManualTime()->Unit(benchmark::kMillisecond);

void FrameOfTheMap(benchmark::State& state) {
    const LateSave save;
    Game game(save.Path());
    game.Settle();
    for (auto _ : state) game.Frame();
}
BENCHMARK(FrameOfTheMap)->Unit(benchmark::kMicrosecond);

void Commit(benchmark::State& state) {
    const LateSave save;
    Game game(save.Path());
    game.Settle();
    for (auto _ : state) {
        state.PauseTiming();
        game.Do("run 1");
        state.ResumeTiming();
        game.Get<SaveService>().Commit();
    }
}
BENCHMARK(Commit)->Unit(benchmark::kMicrosecond);

// Opens a window for the first time since the start, when its layout and pictures must be read. The longest frame
// counts.
void Open(benchmark::State& state, std::string_view scene, const std::string& window) {
    constexpr int framesOfOpening = 30;
    const LateSave save;
    for (auto _ : state) {
        Game game(save.Path());
        game.GoTo(scene);
        game.Settle();
        double longest = 0;
        for (int i = 0; i < framesOfOpening; ++i) {
            const Stopwatch watch;
            if (i == 0) game.Do(fmt::format("window {}", window));
            game.Frame();
            longest = std::max(longest, watch.Seconds());
        }
        state.SetIterationTime(longest);
    }
}

// The memory used when a player opens every window of the main map, each for five seconds.
void EveryWindowInTurn(benchmark::State& state) {
    const LateSave save;
    for (auto _ : state) {
        Game game(save.Path());
        game.Settle();
        std::vector<std::string> windows;
        for (auto* row : game.Get<ScreenStack>().Table()) windows.push_back(row->id);
        for (auto& window : windows) {
            game.Do(fmt::format("window {}", window));
            for (int i = 0; i < 300; ++i) game.Frame();
            game.Get<ScreenStack>().PopAll();
        }
        state.SetLabel(fmt::format("{} MB", game.MemoryBytes() / 1'000'000));
    }
}
BENCHMARK(EveryWindowInTurn)->Iterations(1)->Unit(benchmark::kSecond);

void AddWindowsOf(std::string_view scene) {
    const LateSave save;
    Game game(save.Path());
    game.GoTo(scene);
    for (auto* row : game.Get<ScreenStack>().Table())
        benchmark::RegisterBenchmark(fmt::format("Open/{}/{}", scene, row->id).c_str(), Open, scene, row->id)
            ->UseManualTime()
            ->Iterations(1)
            ->Unit(benchmark::kMillisecond);
}

}  // namespace
}  // namespace mapwright

int main(int count, char** arguments) {
    using namespace mapwright;
    Log::Capture silence;
    SetPicturesDrawnOnWorkers(true);
    for (auto scene : {Constants::Scene::GAMEPLAY, Constants::Scene::CAPTURE_TERRITORIES}) AddWindowsOf(scene);
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
