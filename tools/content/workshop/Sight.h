#pragma once
#include <algorithm>

#include "world/map/HexLayout.h"

namespace mapwright {

// Whether something on `hex` would block a line between the other two.
inline bool IsBetween(Hex hex, Hex from, Hex to, float room = 0.6f) {
    auto point = hexLayout.HexToPixel(hex), start = hexLayout.HexToPixel(from), way = hexLayout.HexToPixel(to) - start;
    float along = std::clamp(Dot(point - start, way) / way.SquaredLength(), 0.f, 1.f);
    return (start + way * along - point).Length() < room;
}

// Whether a line between the two stays on land: lines don't cross the sea.
template <class IsLand>
bool IsDry(Hex from, Hex to, IsLand isLand) {
    const auto start = hexLayout.HexToPixel(from), end = hexLayout.HexToPixel(to);
    const int steps = 20 * from.Distance(to);
    for (int i = 1; i < steps; ++i) {
        const auto point = Lerp(start, end, static_cast<float>(i) / static_cast<float>(steps));
        if (!isLand(hexLayout.PixelToHex(point).HexRound())) return false;
    }
    return true;
}

}  // namespace mapwright
