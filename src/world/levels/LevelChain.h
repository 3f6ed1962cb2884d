#pragma once
#include <string>
#include <vector>

#include "services/core/catalogues/LevelEditions.h"

namespace mapwright {

// The order in which levels are played, which can be tuned.
struct LevelChain {
    struct LevelChainData {
        std::string levelName;
        void Fields(auto& field) { field("levelName", levelName); }
    };
    std::vector<LevelChainData> data;

    // Returns the levels of the chain that exist.
    std::vector<std::string> NamesAmong(const std::vector<LevelData>& levels) const;
    void Fields(auto& field) { field("data", data); }
};

}  // namespace mapwright
