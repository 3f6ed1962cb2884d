#include "debug/benchmarks/ProfilerRuntimeBenchmark.h"

#include "GameOnDisk.h"
#include "debug/InstallDebug.h"
#include "engine/base/Log.h"
#include "services/persistence/DatabaseService.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

std::vector<std::string> LinesOf(const std::string& text) {
    std::istringstream stream(text);
    std::vector<std::string> lines;
    for (std::string line; std::getline(stream, line);) lines.push_back(line);
    return lines;
}

TEST(ProfilerRuntimeBenchmark, WritesALineForEachFrame) {
    const FrameMetrics frames[] = {{7, 16'666'667, 1'500'000, 0, 40, 2048, 31}, {9}};
    EXPECT_THAT(LinesOf(WriteBenchmarkTable(frames)),
                ElementsAre("Frame,MainThreadMs,ScriptMs,PhysicsMs,RenderingMs,GcAllocBytes,DrawCalls",
                            "7,16.6667,1.5000,0.0000,0.0000,2048,31", "9,0.0000,0.0000,0.0000,0.0000,0,0"));
}

TEST(ProfilerRuntimeBenchmark, SummarizesWhatTheFramesCost) {
    std::vector<FrameMetrics> frames;
    for (int number : {3, 1, 2, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20})
        frames.push_back({.mainThreadNs = number * 1'000'000, .gcAllocBytes = number == 20 ? 1536 : 0, .drawCalls = 5});
    EXPECT_THAT(
        LinesOf(SummarizeBenchmark(frames)),
        ElementsAre("=== BENCHMARK RESULTS ===", "Frames: 20", "MainThread avg=10.50 p50=11.00 p95=20.00 max=20.00",
                    "Scripts avg=0.00 p50=0.00 p95=0.00 max=0.00", "Physics avg=0.00 p50=0.00 p95=0.00 max=0.00",
                    "Rendering avg=0.00 p50=0.00 p95=0.00 max=0.00", "GC KB avg=0.07 p50=0.00 p95=1.50 max=1.50",
                    "DrawCalls avg=5.00 p50=5.00 p95=5.00 max=5.00"));
    EXPECT_EQ(SummarizeBenchmark({}), "=== BENCHMARK RESULTS ===\nFrames: 0");
}

class FrameBenchmarkTest : public testing::Test, protected GameOnDisk {
protected:
    FrameBenchmarkTest() {
        Start(DebugModules());
        EXPECT_TRUE(ReachMap(*application));
    }
    void Do(const std::string& command) { application->commands.Run(command); }
    void ShowFrames(int count) {
        for (int frame = 0; frame < count; ++frame) {
            application->Draw();
            application->loop.Step();
            application->loop.Step();  // a slow game takes two steps per frame
        }
    }
    std::vector<std::string> Table() {
        return LinesOf(application->files.ReadData("benchmark.csv").value_or("no file"));
    }
};

TEST_F(FrameBenchmarkTest, MeasuresEachFrameOfTheGameOnceAndStopsByItself) {
    auto& benchmark = *Get<UiHierarchyProvider>().debugObject.FindBelow<ProfilerRuntimeBenchmark>();
    benchmark.framesToCollect = 6;
    benchmark.skipWarmupFrames = 2;
    Log::Capture log;
    Do("cheat Benchmark/Start benchmark");
    ShowFrames(3);
    Do("cheat Benchmark/Start benchmark");  // starts over
    ShowFrames(10);
    EXPECT_EQ(Table().size(), 1u + 6);
    EXPECT_THAT(Table().back(), Not(HasSubstr(",0.0000,0.0000,0.0000,0.0000")));
    EXPECT_TRUE(log.Contains("Frames: 4\nMainThread avg="));
    EXPECT_TRUE(log.Contains("Benchmark saved: "));
    log.Take();
    Do("cheat Benchmark/Stop benchmark");
    EXPECT_TRUE(log.Take().empty());
}

TEST_F(FrameBenchmarkTest, TheDevicesStoreIsTriedWithoutThePlayersSave) {
    const auto state = Get<DatabaseService>().GetState();
    Log::Capture log;
    Do("cheat Benchmark/Test saving");
    EXPECT_TRUE(log.Contains("Валидные данные: OK"));
    EXPECT_TRUE(log.Contains("Битые данные: OK"));
    EXPECT_TRUE(log.Contains(R"(Сохраненные данные: {"number":123,"text":"hello"})"));
    EXPECT_EQ(Get<DatabaseService>().GetState(), state);
}

TEST_F(FrameBenchmarkTest, WhoStopsItBeforeTheGameIsWarmGetsTheTableAlone) {
    Log::Capture log;
    Do("cheat Benchmark/Start benchmark");
    ShowFrames(4);
    Do("cheat Benchmark/Stop benchmark");
    EXPECT_EQ(Table().size(), 1u + 4);
    EXPECT_TRUE(log.Take().back().text.ends_with("Frames: 0"));
}

}  // namespace
}  // namespace mapwright
