#pragma once
#include <optional>
#include <utility>

namespace mapwright {

// Counts frames and tells, now and then, how many a second there were.
class FrameRate {
public:
    // A reading whenever so many seconds are over.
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
