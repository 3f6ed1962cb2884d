#pragma once
#include <functional>
#include <utility>

namespace mapwright {

// Undoes something when it is destroyed: `const LambdaDisposable unlock([&] { camera.SetIsCameraLocked(false); });`
class [[nodiscard]] LambdaDisposable {
public:
    LambdaDisposable() = default;
    explicit LambdaDisposable(std::function<void()> revert) : revert_(std::move(revert)) {}
    LambdaDisposable(LambdaDisposable&& other) noexcept : revert_(std::exchange(other.revert_, {})) {}
    LambdaDisposable& operator=(LambdaDisposable other) noexcept {
        std::swap(revert_, other.revert_);
        return *this;
    }
    ~LambdaDisposable() {
        if (revert_) revert_();
    }

private:
    std::function<void()> revert_;
};

}  // namespace mapwright
