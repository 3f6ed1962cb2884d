#pragma once
#include <optional>
#include <string_view>

#include "engine/Geometry.h"

namespace mapwright {

// "#RRGGBB", "#RRGGBBAA" or one of the game's own colours by name, followed by an opacity if wanted: "ink 50%".
std::optional<Color> ParseColor(std::string_view text);

}  // namespace mapwright
