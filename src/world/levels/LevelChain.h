#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "services/core/catalogues/LevelsSettings.h"

namespace mapwright {

// Editions of a level share what their names begin with: "Level 30" and "Level 30_1" are the same level.
bool IsSameLevel(std::string_view one, std::string_view other);

// The level of exactly that name, or else another edition of it.
const LevelData* FindEdition(const std::vector<LevelData>& levels, std::string_view name);

// The order in which levels are played, as it is tuned.
struct LevelChain {
    struct LevelChainData {
        std::string levelName;
        void Fields(auto& field) { field("levelName", levelName); }
    };
    std::vector<LevelChainData> data;

    // Those that there are.
    std::vector<std::string> NamesAmong(const std::vector<LevelData>& levels) const;
    void Fields(auto& field) { field("data", data); }
};

}  // namespace mapwright
