#include "features/guides/LevelGuideSettings.h"

#include "world/levels/MainLevelRepository.h"

namespace mapwright {

std::span<const std::string> LevelGuideSettings::GetGuidesForLevel(std::string_view levelName) const {
    for (auto& level : levelGuidesData)
        if (IsSameLevel(level.levelName, levelName)) return level.availableGuides;
    return {};
}

}  // namespace mapwright
