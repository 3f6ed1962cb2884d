#include "core/LevelsSettings.h"

#include <algorithm>

namespace mapwright {

const LevelData* LevelsSettings::Find(const std::vector<LevelData>& levels, std::string_view name) {
    auto found = std::ranges::find(levels, name, &LevelData::name);
    return found == levels.end() ? nullptr : &*found;
}

}  // namespace mapwright
