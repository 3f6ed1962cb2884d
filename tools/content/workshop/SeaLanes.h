#pragma once
#include <optional>

#include "world/map/MapData.h"

namespace mapwright {

// Gives the boats of each pair of ports their courses: by water from pier to pier, round whatever land lies between.
// Throws BadLuck where no water leads from one to the other.
void LeadBoats(MapData& map);

// The first land that the boat of this port would sail over.
std::optional<Hex> FindLandOnCourse(const MapData& map, const MapData::PortData& port);

}  // namespace mapwright
