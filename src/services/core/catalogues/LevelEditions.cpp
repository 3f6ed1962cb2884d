#include "services/core/catalogues/LevelEditions.h"

#include "services/query/Query.h"

namespace mapwright {

bool IsSameLevel(std::string_view one, std::string_view other) {
    return one.substr(0, one.find('_')) == other.substr(0, other.find('_'));
}

const LevelData* FindEdition(const std::vector<LevelData>& levels, std::string_view name) {
    if (auto* exact = LevelsSettings::Find(levels, name)) return exact;
    return From(levels).FirstOrDefault([&](const LevelData& level) { return IsSameLevel(level.name, name); });
}

}  // namespace mapwright
