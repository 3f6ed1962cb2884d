#pragma once
#include "world/map/HexLayout.h"

namespace mapwright {

// The same for a hex each time, from 0 to 1.
inline float Chance(Hex hex, unsigned use) {
    auto mixed =
        (static_cast<unsigned>(hex.q) * 73856093u ^ static_cast<unsigned>(hex.r) * 19349663u ^ use * 83492791u);
    mixed = (mixed ^ (mixed >> 13)) * 1274126177u;
    return static_cast<float>((mixed ^ (mixed >> 16)) & 0xFFFF) / 65536;
}

// The same too, but it changes slowly from place to place: hills and hollows one unit wide.
inline float Drift(Vec2 place, unsigned use) {
    const Vec2 cell{std::floor(place.x), std::floor(place.y)};
    auto smooth = [](float part) { return part * part * (3 - 2 * part); };
    auto at = [&](int right, int up) {
        return Chance(Hex(static_cast<int>(cell.x) + right, static_cast<int>(cell.y) + up), use);
    };
    const float x = smooth(place.x - cell.x), y = smooth(place.y - cell.y);
    return Lerp(Lerp(at(0, 0), at(1, 0), x), Lerp(at(0, 1), at(1, 1), x), y);
}

// Trees stand together in groves. The higher `from` is, the fewer hexes belong to one.
inline bool IsGrove(Vec2 middle, float from) { return Drift(middle * 0.35f, 20) > from; }
constexpr float openGroves = 0.48f, closedGroves = 0.4f;
// Which kind of tree stands there most often: part of the way through a list.
inline float TreeKind(Vec2 middle) { return 0.85f * Drift(middle * 0.3f, 21); }

}  // namespace mapwright
