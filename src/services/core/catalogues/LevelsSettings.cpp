#include "services/core/catalogues/LevelsSettings.h"

#include "services/query/Query.h"

namespace mapwright {

const LevelData* LevelsSettings::Find(const std::vector<LevelData>& levels, std::string_view name) {
    return From(levels).FirstOrDefault([=](auto& level) { return level.name == name; });
}

}  // namespace mapwright
