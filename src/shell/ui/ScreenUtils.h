#pragma once
#include <algorithm>

#include "engine/nodes/Stage.h"

namespace mapwright::ScreenUtils {

// Either the screen's shape or, if known, its size is enough.
inline bool IsTablet(Vec2 screen, std::optional<float> diagonalInches = {}) {
    return std::max(screen.x, screen.y) <= 1.5f * std::min(screen.x, screen.y) || diagonalInches >= 7.8f;
}

// Lets tablets show more at once, instead of showing everything larger.
inline void FollowScreen(Stage& stage, std::optional<float> diagonalInches) {
    auto follow = [&stage, diagonalInches] {
        stage.referenceSize = IsTablet(stage.Size(), diagonalInches) ? Vec2{1600, 2560} : Vec2{1080, 1920};
    };
    follow();
    stage.Root().LifeScope().Add(stage.ScreenChanged.Connect(follow));
}

}  // namespace mapwright::ScreenUtils
