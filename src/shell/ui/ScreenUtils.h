#pragma once
#include <algorithm>

#include "engine/nodes/Stage.h"

namespace mapwright::ScreenUtils {

// By its shape, or by its size where that is known.
inline bool IsTablet(Vec2 screen, std::optional<float> diagonalInches = {}) {
    return std::max(screen.x, screen.y) <= 1.5f * std::min(screen.x, screen.y) || diagonalInches >= 7.8f;
}

// Tablets show more at once instead of showing it larger.
inline void FollowScreen(Stage& stage, std::optional<float> diagonalInches) {
    auto follow = [&stage, diagonalInches] {
        stage.referenceSize = IsTablet(stage.Size(), diagonalInches) ? Vec2{1600, 2560} : Vec2{1080, 1920};
    };
    follow();
    stage.Root().LifeScope().Add(stage.ScreenChanged.Connect(follow));
}

}  // namespace mapwright::ScreenUtils
