#pragma once
#include <string_view>
#include <vector>

#include "services/core/catalogues/LevelsSettings.h"

namespace mapwright {

// Editions of a level have the same name up to the "_": "Level 30" and "Level 30_1" are the same level.
bool IsSameLevel(std::string_view one, std::string_view other);

// The level with exactly that name, or else another edition of it; nullptr if there is none.
const LevelData* FindEdition(const std::vector<LevelData>& levels, std::string_view name);

}  // namespace mapwright
