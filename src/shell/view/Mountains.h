#pragma once
#include <array>
#include <string_view>

#include "engine/math/Geometry.h"
#include "world/map/MapData.h"

namespace mapwright {

// One of the rocks that make up a mountain range. Each stands on the ground by itself, so that the range can be
// rotated.
struct MountainPeak {
    std::string_view rock;  // a pale picture, tinted in the hex's colour for mountains
    std::string_view snow;  // the picture of its snow, which stays white; empty without snow
    Vec2 offset;            // from the middle of the hex
    float width;
};

// The peaks of a range, with the variant, size and rotation from the level's record. Without a record, the first
// variant.
std::array<MountainPeak, 3> PeaksOf(const MapData::MountainsData* range);

}  // namespace mapwright
