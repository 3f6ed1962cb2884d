#pragma once
#include "world/map/HexLayout.h"

namespace mapwright {

// What the look of the map leaves to chance, each with a number of its own. Don't change these numbers: all islands
// were checked by eye with them.
enum class ChanceOf : unsigned {
    WaveRight = 1,
    WaveUp = 2,
    WaveSway = 3,
    WaveSize = 4,
    MerchantsPause = 5,
    GroveTurn = 9,
    PlantCount = 10,
    CoverTurn = 31,
    // For each mark that covers the land.
    CoverMirrored = 32,
    // For each plant of a hex.
    PlantIsTree = 100,
    TreeIsUsual = 101,
    PlantKind = 102,
    PlantSize = 103,
};

// A number from 0 to 1 that is always the same for a hex. `number` distinguishes several things of the same kind on one
// hex.
inline float Chance(Hex hex, ChanceOf use, int number = 0) {
    const unsigned own = static_cast<unsigned>(use) + 10 * static_cast<unsigned>(number);
    auto mixed =
        (static_cast<unsigned>(hex.q) * 73856093u ^ static_cast<unsigned>(hex.r) * 19349663u ^ own * 83492791u);
    mixed = (mixed ^ (mixed >> 13)) * 1274126177u;
    return static_cast<float>((mixed ^ (mixed >> 16)) & 0xFFFF) / 65536;
}

// What changes gradually from place to place.
enum class DriftOf : unsigned { Shallows = 11, Groves = 20, TreeKinds = 21, Cover = 22 };

// A number from 0 to 1 that is always the same for a place and changes smoothly around it: `width` is the distance over
// which it rises or falls, in hex radii.
inline float Drift(Vec2 place, DriftOf use, float width) {
    place = place / width;
    const Vec2 cell{std::floor(place.x), std::floor(place.y)};
    auto smooth = [](float part) { return part * part * (3 - 2 * part); };
    auto at = [&](int right, int up) {
        return Chance(Hex(static_cast<int>(cell.x) + right, static_cast<int>(cell.y) + up), static_cast<ChanceOf>(use));
    };
    const float x = smooth(place.x - cell.x), y = smooth(place.y - cell.y);
    return Lerp(Lerp(at(0, 0), at(1, 0), x), Lerp(at(0, 1), at(1, 1), x), y);
}

}  // namespace mapwright
