#include "features/windows/level_map/LevelMapInfoProvider.h"

#include <algorithm>

#include "world/levels/MainLevelRepository.h"

namespace mapwright {

LevelMapInfoProvider::LevelMapInfoProvider(const MainLevelRepository& levels, const LevelsSettings& settings)
    : settings_(settings) {
    const int current = levels.TotalIndex() + 1;
    for (int number = current; auto& [name, cycle] : levels.TakeNextLevels(MAX_COUNT))
        closed_.push_back({name, cycle, ++number});
    std::ranges::reverse(closed_);
    for (int number = current; auto& [name, cycle] : levels.TakePreviousLevels(std::min(current, MAX_COUNT)))
        opened_.push_back({name, cycle, number--});
    for (auto* list : {&closed_, &opened_})
        std::erase_if(*list, [this](auto& level) { return !GetLevelMapDataForCycle(level); });
}

const LevelData* LevelMapInfoProvider::TryGetLevelDataByName(std::string_view name) const {
    return LevelsSettings::Find(settings_.mainLevels, name);
}

const LevelMapData* LevelMapInfoProvider::GetLevelMapDataForCycle(const LevelMapLevelInfo& level) const {
    auto* data = TryGetLevelDataByName(level.levelName);
    if (!data || data->mapData.empty()) return nullptr;
    return &data->mapData[static_cast<std::size_t>(level.cycle) % data->mapData.size()];
}

}  // namespace mapwright
