#pragma once
#include "engine/math/Geometry.h"

namespace mapwright {

// The position, direction and size of a locomotive, a cart or a boat in the world.
struct Pose {
    Vec3 position;
    Vec3 forward{0, 0, 1};  // one unit long
    float scale = 0;        // 0 while it can't be seen, 1 at its full size
};

}  // namespace mapwright
