#pragma once
#include <optional>
#include <utility>

namespace mapwright {

// Counts frames, and returns now and then how many there were per second.
class FrameRate {
public:
    // Returns a reading each time `period` seconds are over.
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
