#pragma once
#include <string>
#include <vector>

#include "shell/view/HexChance.h"

// How plants grow on the map, in the village and in the pictures of levels.
namespace mapwright {

// Whether this place is in a grove, where trees stand together. The higher `from` is, the fewer places are.
inline bool IsGrove(Vec2 middle, float from) { return Drift(middle, DriftOf::Groves, 2.86f) > from; }
constexpr float openGroves = 0.48f, closedGroves = 0.4f;

// The entry at `part` of the way through a list, from 0 to 1.
inline const std::string& Pick(const std::vector<std::string>& list, float part) {
    return list[std::min(static_cast<std::size_t>(part * static_cast<float>(list.size())), list.size() - 1)];
}

// The most common kind of tree around that place.
inline const std::string& UsualTree(const std::vector<std::string>& trees, Vec2 middle) {
    return Pick(trees, 0.85f * Drift(middle, DriftOf::TreeKinds, 3.33f));
}

// Spreads places within a circle of radius 1 like the seeds of a sunflower: apart from each other, and not in rows.
inline Vec2 SeedPlace(int number, int count, float turn) {
    const float part = (static_cast<float>(number) + 0.5f) / static_cast<float>(count);
    return Towards(360 * turn + 137.5f * static_cast<float>(number)) * std::sqrt(part);
}

inline constexpr Vec2 plantFoot{0.5f, 0.16f};  // where a plant stands in its picture: the pivot of its sprite

}  // namespace mapwright
