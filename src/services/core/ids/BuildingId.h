#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "services/core/ids/HexData.h"

namespace mapwright {

// Joins a building's place and its type into one number, so that a produced unit, a saved appointment and a price can
// name the building: the high half tells the hex, the low half the type. A building keeps its id as long as it stands
// on the same hex with the same type.
enum class BuildingId : std::int64_t { Unknown = -1 };

BuildingId MakeBuildingId(HexData hex, std::string_view typeId);

// The building's hex; none for an unknown building.
std::optional<HexData> PositionOf(BuildingId id);

}  // namespace mapwright
