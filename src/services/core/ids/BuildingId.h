#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "services/core/ids/HexData.h"

namespace mapwright {

// Identifies a building by one number, so that produced units, saved appointments and prices can refer to it. The high
// half encodes its hex, the low half its type, so the id stays the same as long as these two do.
enum class BuildingId : std::int64_t { Unknown = -1 };

BuildingId MakeBuildingId(HexData hex, std::string_view typeId);

// Returns the building's hex, or nothing for BuildingId::Unknown.
std::optional<HexData> PositionOf(BuildingId id);

}  // namespace mapwright
