#pragma once
#include <optional>
#include <utility>

namespace mapwright {

// Measures how many frames there are per second.
class FrameRate {
public:
    // Counts a frame. Returns a reading each time `period` seconds have passed.
    std::optional<float> Add(float frameSeconds, float period) {
        ++frames_;
        seconds_ += frameSeconds;
        if (seconds_ < period) return {};
        return static_cast<float>(std::exchange(frames_, 0)) / std::exchange(seconds_, 0.f);
    }

private:
    int frames_ = 0;
    float seconds_ = 0;
};

}  // namespace mapwright
