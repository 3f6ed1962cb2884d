#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "services/core/ids/SaveIds.h"
#include "services/persistence/LevelSlot.h"
#include "world/map/Hex.h"

namespace mapwright {

// The saved effects of villages and raids on the current level.
struct MapEnemiesUserData {
    std::string currentLevelName;
    int currentRewardIndex = -1;    // the place of the last given reward in the cycle
    std::vector<int> givenRewards;  // their ids
    std::unordered_map<Hex, int> bonusDefenders;
    std::unordered_map<Hex, int> damagedBuildings;                // points of damage
    std::unordered_map<Hex, std::uint64_t> cachedGpmForBuilding;  // the income at its last damage
    std::unordered_map<Hex, int> villagesToReactivate;            // with the id of the reward that hasn't ended

    void Fields(auto& field) {
        field("currentLevelName", currentLevelName);
        field("currentRewardIndex", currentRewardIndex, Limits{-1, countable.most});
        field("givenRewards", givenRewards);
        field("bonusDefenders", bonusDefenders);
        field("damagedBuildings", damagedBuildings);
        field("cachedGpmForBuilding", cachedGpmForBuilding);
        field("villagesToReactivate", villagesToReactivate);
    }
};

struct MapEnemiesUserDataProvider {
    // The first village of a level gives the second reward of the cycle.
    MapEnemiesUserDataProvider(SaveService& saves, PlayedLevel& level)
        : data(saves, level, Constants::Database::MAP_ENEMIES_DATA, {.currentRewardIndex = 0}) {}

    LevelSlot<MapEnemiesUserData> data;
};

}  // namespace mapwright
