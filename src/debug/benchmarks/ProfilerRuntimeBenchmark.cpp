#include "debug/benchmarks/ProfilerRuntimeBenchmark.h"

#include <algorithm>
#include <numeric>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/data/Record.h"
#include "engine/device/Screen.h"
#include "engine/flow/Loop.h"

namespace mapwright {
namespace {

constexpr std::string_view fileName = "benchmark.csv";

std::int64_t Nanoseconds(float seconds) { return static_cast<std::int64_t>(static_cast<double>(seconds) * 1e9); }

std::string Summarize(std::string_view name, std::span<const FrameMetrics> frames,
                      const std::function<double(const FrameMetrics&)>& measure) {
    std::vector<double> values(frames.size());
    std::ranges::transform(frames, values.begin(), measure);
    std::ranges::sort(values);
    const auto count = static_cast<double>(values.size());
    const auto at = [&](double part) { return values[static_cast<std::size_t>(count * part)]; };
    return fmt::format("\n{} avg={:.2f} p50={:.2f} p95={:.2f} max={:.2f}", name,
                       std::accumulate(values.begin(), values.end(), 0.0) / count, at(0.5), at(0.95), values.back());
}

}  // namespace

std::string WriteBenchmarkTable(std::span<const FrameMetrics> frames) {
    const auto milliseconds = [](std::int64_t time) { return static_cast<float>(time) / 1'000'000; };
    std::string table = "Frame,MainThreadMs,ScriptMs,PhysicsMs,RenderingMs,GcAllocBytes,DrawCalls\n";
    for (auto& frame : frames)
        table += fmt::format("{},{:.4f},{:.4f},{:.4f},{:.4f},{},{}\n", frame.frame, milliseconds(frame.mainThreadNs),
                             milliseconds(frame.scriptNs), milliseconds(frame.physicsNs),
                             milliseconds(frame.renderingNs), frame.gcAllocBytes, frame.drawCalls);
    return table;
}

std::string SummarizeBenchmark(std::span<const FrameMetrics> frames) {
    const auto milliseconds = [](std::int64_t FrameMetrics::* time) {
        return [time](const FrameMetrics& frame) { return static_cast<double>(frame.*time) / 1'000'000; };
    };
    auto summary = fmt::format("=== BENCHMARK RESULTS ===\nFrames: {}", frames.size());
    if (frames.empty()) return summary;
    summary += Summarize("MainThread", frames, milliseconds(&FrameMetrics::mainThreadNs));
    summary += Summarize("Scripts", frames, milliseconds(&FrameMetrics::scriptNs));
    summary += Summarize("Physics", frames, milliseconds(&FrameMetrics::physicsNs));
    summary += Summarize("Rendering", frames, milliseconds(&FrameMetrics::renderingNs));
    summary += Summarize("GC KB", frames, [](auto& frame) { return static_cast<double>(frame.gcAllocBytes) / 1024; });
    summary += Summarize("DrawCalls", frames, [](auto& frame) { return static_cast<double>(frame.drawCalls); });
    return summary;
}

void ProfilerRuntimeBenchmark::Fields(RecordFields& field) {
    field("startOnStart", startOnStart);
    field("framesToCollect", framesToCollect);
    field("skipWarmupFrames", skipWarmupFrames);
}

void ProfilerRuntimeBenchmark::OnFirstFrame() {
    if (startOnStart) StartBenchmark();
}

void ProfilerRuntimeBenchmark::StartBenchmark() {
    Log::Info("ProfilerRuntimeBenchmark", "Benchmark started");
    frames_.clear();
    lastFrame_ = -1;
    lastMemoryBytes_ = screen_.Figures().memoryBytes;
    isRunning_ = true;
    steps_ = Loop::Current().On(StepPhase::EndOfFrame, [this] { Sample(); });
}

// If the game is late, it takes several steps for one frame, which is still measured once.
void ProfilerRuntimeBenchmark::Sample() {
    const auto& figures = screen_.Figures();
    if (std::exchange(lastFrame_, figures.frame) == figures.frame) return;
    const auto before = std::exchange(lastMemoryBytes_, figures.memoryBytes);
    frames_.push_back({.frame = figures.frame,
                       .mainThreadNs = Nanoseconds(figures.frameSeconds),
                       .scriptNs = Nanoseconds(figures.updateSeconds),
                       .renderingNs = Nanoseconds(figures.drawSeconds),
                       .gcAllocBytes = static_cast<std::int64_t>(std::max(figures.memoryBytes, before) - before),
                       .drawCalls = figures.drawCalls});
    if (std::ssize(frames_) >= framesToCollect) StopBenchmark();
}

void ProfilerRuntimeBenchmark::StopBenchmark() {
    if (!std::exchange(isRunning_, false)) return;
    steps_.Close();
    if (!files_.WriteData(fileName, WriteBenchmarkTable(frames_))) return;
    Log::Info("ProfilerRuntimeBenchmark", "Benchmark saved: {}", (files_.DataFolder() / fileName).string());
    const auto warmup = std::clamp<std::ptrdiff_t>(skipWarmupFrames, 0, std::ssize(frames_));
    Log::Info("ProfilerRuntimeBenchmark", "{}", SummarizeBenchmark(std::span(frames_).subspan(warmup)));
}

}  // namespace mapwright
