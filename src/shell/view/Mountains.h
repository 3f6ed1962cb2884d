#pragma once
#include <array>
#include <string_view>

#include "engine/math/Geometry.h"
#include "world/map/MapData.h"

namespace mapwright {

// One of the rocks that a range is made of. Each stands on the ground by itself, so a range can be turned.
struct MountainPeak {
    std::string_view rock;  // a pale picture, which takes the colour of the land
    std::string_view snow;  // what lies on it and stays white, if anything does
    Vec2 offset;            // from the middle of the hex
    float width;
};

// The peaks of a range as the level wants it: its variant, size and rotation. Without a record, the first variant.
std::array<MountainPeak, 3> PeaksOf(const MapData::MountainsData* range);

}  // namespace mapwright
