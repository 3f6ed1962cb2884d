#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "services/core/catalogues/LevelsSettings.h"

namespace mapwright {

class MainLevelRepository;

struct LevelMapLevelInfo {
    std::string levelName;
    int cycle = 0;
    int number = 0;  // among all levels that were and will be played, from 1
};

// The part of the chain that the level map shows. It is read when the scene starts, and doesn't change when the chain
// advances, since the rocket's flight leads from the finished level to the new one.
class LevelMapInfoProvider {
public:
    static constexpr int MAX_COUNT = 10;

    LevelMapInfoProvider(const MainLevelRepository& levels, const LevelsSettings& settings);

    // Both lists are in reverse order, and leave out levels that can't be shown.
    const std::vector<LevelMapLevelInfo>& ClosedLevels() const { return closed_; }  // the nearest one last
    const std::vector<LevelMapLevelInfo>& OpenedLevels() const { return opened_; }  // the current one first

    const LevelData* TryGetLevelDataByName(std::string_view name) const;
    // Returns a level's name on the map, which alternates with the cycles of the chain, or nullptr if it has none.
    const LevelMapData* GetLevelMapDataForCycle(const LevelMapLevelInfo& level) const;

private:
    const LevelsSettings& settings_;
    std::vector<LevelMapLevelInfo> closed_, opened_;
};

}  // namespace mapwright
