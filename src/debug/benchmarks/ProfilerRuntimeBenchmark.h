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
    std::int64_t gcAllocBytes = 0;  // by which the program grew
    std::int64_t drawCalls = 0;
};

// A line for each frame, for a spreadsheet.
std::string WriteBenchmarkTable(std::span<const FrameMetrics> frames);
// The mean, the middle, the worst of twenty and the worst of all.
std::string SummarizeBenchmark(std::span<const FrameMetrics> frames);

// Measures each frame on a device. Whoever wants to know puts "ProfilerRuntimeBenchmark": {} into a layout, or starts
// it from the console. When enough frames are seen, they are in "benchmark.csv" beside the saves, and their summary in
// the log.
class ProfilerRuntimeBenchmark : public Component {
public:
    ProfilerRuntimeBenchmark(Node& owner, const Screen& screen, const Files& files)
        : Component(owner), screen_(screen), files_(files) {}
    void Fields(RecordFields& field);

    bool startOnStart = true;
    int framesToCollect = 3000;
    int skipWarmupFrames = 30;  // of the summary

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
