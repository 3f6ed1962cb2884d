#pragma once
#include <algorithm>

#include "engine/nodes/Stage.h"

namespace mapwright::ScreenUtils {

// By its shape alone: a window on a desk may be large and still stand for a phone.
inline bool IsTablet(Vec2 screen) { return std::max(screen.x, screen.y) <= 1.5f * std::min(screen.x, screen.y); }

// Tablets show more at once instead of showing it larger.
inline void FollowScreen(Stage& stage) {
    auto follow = [&stage] { stage.referenceSize = IsTablet(stage.Size()) ? Vec2{1600, 2560} : Vec2{1080, 1920}; };
    follow();
    stage.Root().LifeScope().Add(stage.ScreenChanged.Connect(follow));
}

}  // namespace mapwright::ScreenUtils
