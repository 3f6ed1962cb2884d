#pragma once
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "engine/nodes/Node.h"

namespace mapwright {

class Files;
class Screen;

// What one frame cost.
struct FrameMetrics {
    int frame = 0;  // its number since the program started
    std::int64_t mainThreadNs = 0;
    std::int64_t scriptNs = 0;   // the game's steps
    std::int64_t physicsNs = 0;  // this game has none
    std::int64_t renderingNs = 0;
    std::int64_t gcAllocBytes = 0;  // growth of the program's memory
    std::int64_t drawCalls = 0;
};

// Returns a line for each frame, for a spreadsheet.
std::string WriteBenchmarkTable(std::span<const FrameMetrics> frames);
// Returns the mean, the median, the 95th percentile and the maximum of each measure.
std::string SummarizeBenchmark(std::span<const FrameMetrics> frames);

// Measures each frame on a device. To use it, put "ProfilerRuntimeBenchmark": {} into a layout, or start it from the
// console. After `framesToCollect` frames, it writes them to "benchmark.csv" beside the saves, and their summary to the
// log.
class ProfilerRuntimeBenchmark : public Component {
public:
    ProfilerRuntimeBenchmark(Node& owner, const Screen& screen, const Files& files)
        : Component(owner), screen_(screen), files_(files) {}
    void Fields(RecordFields& field);

    bool startOnStart = true;
    int framesToCollect = 3000;
    int skipWarmupFrames = 30;  // left out of the summary

    void StartBenchmark();
    void StopBenchmark();

    void OnFirstFrame() override;

private:
    void Sample();

    const Screen& screen_;
    const Files& files_;
    std::vector<FrameMetrics> frames_;
    int lastFrame_ = -1;
    std::size_t lastMemoryBytes_ = 0;
    bool isRunning_ = false;
    Connection steps_;
};

}  // namespace mapwright
