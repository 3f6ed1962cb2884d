#pragma once
// Figures for testers, drawn over the game.
#include <array>

#include "debug/FrameRate.h"
#include "engine/nodes/Node.h"

namespace mapwright {

class Atlas;
class Common;
class Screen;
class ScreenStack;

// Writes the open windows and their states into its text, the oldest first.
class NavigationDebug : public Component {
public:
    NavigationDebug(Node& owner, const ScreenStack& windows) : Component(owner), windows_(windows) {}
    void Fields(RecordFields&) {}

    void OnActivated() override;

private:
    std::string History() const;

    const ScreenStack& windows_;
};

// Shows the frames per second. A tap also shows the lowest and the highest reading.
class FpsCounter : public Component {
public:
    FpsCounter(Node& owner, const Screen& screen);
    void Fields(RecordFields& field);

    float pollingTime = 0.3f;

    void AddFrame(float seconds);

    void OnFirstFrame() override;
    void Draw(Painter&) override;

private:
    void Write(std::string_view text, std::string_view prefix, int fps);
    void WriteExtremes();

    const Screen& screen_;
    const int fullScale_;
    int minFps_, maxFps_ = 0;
    FrameRate rate_;
};

// Shows what the last frame cost, in the texts "Labels" and "Values". Figures that this engine lacks read "none".
class ProfilerMonitor : public Component {
public:
    ProfilerMonitor(Node& owner, const Screen& screen, const Atlas& atlas, const Common& device)
        : Component(owner), screen_(screen), atlas_(atlas), device_(device) {}
    void Fields(RecordFields&) {}

    static std::string Megabytes(std::optional<std::int64_t> bytes);
    static std::string Count(std::optional<std::int64_t> count);

    void OnActivated() override { frameSeconds_ = {}; }
    void Draw(Painter&) override;

private:
    const Screen& screen_;
    const Atlas& atlas_;
    const Common& device_;
    std::array<float, 15> frameSeconds_{};
    std::size_t frames_ = 0;
};

}  // namespace mapwright
