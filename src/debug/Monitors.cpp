#include "debug/Monitors.h"

#include <numeric>

#include "engine/device/Screen.h"
#include "engine/draw/Atlas.h"
#include "services/wrapper/DeviceData.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void NavigationDebug::OnActivated() {
    node.ActiveScope().Add(Loop::Current().On(StepPhase::EndOfFrame, [this] { node.Get<Text>().Set(History()); }));
}

std::string NavigationDebug::History() const {
    constexpr std::pair<std::string_view, std::string_view> looks[] = {
        {"black", "None"}, {"blue", "Show"}, {"red", "Hide"}, {"green", "Focus"}, {"yellow", "Blur"}};
    std::string text = "<size=150%><b>History</b></size>\n";
    for (int place = windows_.Count() - 1; place >= 0; --place) {
        auto& window = *windows_.At(place);
        const auto [color, state] = looks[static_cast<int>(window.State())];
        text += fmt::format("{} - <color={}><b>{}</b></color>\n", window.Row().id, color, state);
    }
    return text;
}

FpsCounter::FpsCounter(Node& owner, const Screen& screen)
    : Component(owner),
      screen_(screen),
      fullScale_(std::max(Loop::stepsPerSecond, screen.RefreshRate())),
      minFps_(fullScale_) {}

void FpsCounter::Fields(RecordFields& field) { field("pollingTime", pollingTime); }

void FpsCounter::OnFirstFrame() {
    WriteExtremes();
    node.Find<Text>("Static").Set(fmt::format("target: {}\nscreen: {}\n", Loop::stepsPerSecond, fullScale_));
    node.LifeScope().Add(
        node.Get<Button>().Clicked.Connect([&more = node.Find("AdditionalInfo")] { more.SetActive(!more.Active()); }));
}

void FpsCounter::Draw(Painter&) { AddFrame(screen_.Figures().frameSeconds); }

void FpsCounter::AddFrame(float seconds) {
    const auto reading = rate_.Add(seconds, pollingTime);
    if (!reading) return;
    const auto fps = static_cast<int>(std::nearbyint(*reading));
    Write("Current", "", fps);
    maxFps_ = std::max(maxFps_, fps);
    minFps_ = std::min(minFps_, fps);
    WriteExtremes();
}

void FpsCounter::WriteExtremes() {
    Write("Max", "max: ", maxFps_);
    Write("Min", "min: ", minFps_);
}

void FpsCounter::Write(std::string_view text, std::string_view prefix, int fps) {
    constexpr Color slow = Color::FromHex(0xF2644F), smooth = Color::FromHex(0x9BD35A);
    auto& label = node.Find<Text>(text);
    label.Set(fmt::format("{}{}", prefix, fps));
    label.style.color = Lerp(slow, smooth, std::min(static_cast<float>(fps) / static_cast<float>(fullScale_), 1.f));
}

std::string ProfilerMonitor::Megabytes(std::optional<std::int64_t> bytes) {
    return bytes ? fmt::format("{} MB", *bytes / 1'048'576) : "none";
}

std::string ProfilerMonitor::Count(std::optional<std::int64_t> count) {
    if (!count) return "none";
    return *count > 1000 ? fmt::format("{}.0 k", *count / 1000) : fmt::to_string(*count);
}

void ProfilerMonitor::Draw(Painter&) {
    auto& last = screen_.Figures();
    frameSeconds_[frames_++ % frameSeconds_.size()] = last.frameSeconds;
    const float meanSeconds = std::accumulate(frameSeconds_.begin(), frameSeconds_.end(), 0.f) / frameSeconds_.size();
    auto milliseconds = [](float seconds) { return fmt::format("{:.1f} ms", seconds * 1000); };
    const std::int64_t atlasBytes = std::ssize(atlas_.Pages()) * Atlas::pageSize * Atlas::pageSize * 4;
    const std::int64_t systemBytes = std::int64_t{device_.GetTotalMemory() - device_.GetFreeMemory()} << 20;

    const std::pair<std::string_view, std::string> lines[] = {
        {"Graphics Type", screen_.Window() ? "Window" : "Memory"},
        {"Main Thread", milliseconds(meanSeconds)},
        {"PlayerLoop", milliseconds(last.updateSeconds)},
        {"Total Used Memory", Megabytes(last.memoryBytes)},
        {"System Used Memory", Megabytes(systemBytes)},
        {"GC Reserved Memory", Megabytes({})},
        {"Video Reserved Memory", Megabytes(atlasBytes)},
        {"Video Used Memory", Megabytes({})},
        {"Audio Reserved Memory", Megabytes({})},
        {"Audio Used Memory", Megabytes({})},
        {"Draw Calls Count", Count(last.drawCalls)},
        {"SetPass Calls Count", Count({})},
        {"Batches Count", Count(last.drawCalls)},
        {"Triangles Count", Count(last.triangles)},
        {"Vertices Count", Count(last.vertices)},
    };
    auto &labels = node.Find<Text>("Labels").text, &values = node.Find<Text>("Values").text;
    labels = values = "";
    for (auto& [label, value] : lines) {
        labels.append(label) += '\n';
        values.append(value) += '\n';
    }
}

}  // namespace mapwright
