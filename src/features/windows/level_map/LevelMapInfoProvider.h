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

// The part of the chain that the level map shows. It is taken when the scene starts, and stays as it is when the chain
// advances: the flight leads from the level that was finished to the new one.
class LevelMapInfoProvider {
public:
    static constexpr int MAX_COUNT = 10;

    LevelMapInfoProvider(const MainLevelRepository& levels, const LevelsSettings& settings);

    // Both run backwards, and leave out levels that can't be shown.
    const std::vector<LevelMapLevelInfo>& ClosedLevels() const { return closed_; }  // the nearest one last
    const std::vector<LevelMapLevelInfo>& OpenedLevels() const { return opened_; }  // the current one first

    const LevelData* TryGetLevelDataByName(std::string_view name) const;
    // A level's looks alternate with the cycles of the chain. Nullptr for a level without any.
    const LevelMapData* GetLevelMapDataForCycle(const LevelMapLevelInfo& level) const;

private:
    const LevelsSettings& settings_;
    std::vector<LevelMapLevelInfo> closed_, opened_;
};

}  // namespace mapwright
