#include "world/levels/LevelChain.h"

namespace mapwright {

std::vector<std::string> LevelChain::NamesAmong(const std::vector<LevelData>& levels) const {
    std::vector<std::string> names;
    for (auto& entry : data)
        if (auto* level = FindEdition(levels, entry.levelName)) names.push_back(level->name);
    return names;
}

}  // namespace mapwright
