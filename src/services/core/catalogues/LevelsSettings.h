#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "services/core/catalogues/SectorsSettings.h"
#include "services/core/resources/Amount.h"

namespace mapwright {

// The name of a level on the level map. A level has several of these if its name changes with each round of the chain.
struct LevelMapData {
    std::string headerNameKey;

    void Fields(auto& field) { field("headerNameKey", headerNameKey); }
};

struct LevelData {
    std::string name;  // the level's file and the level chain use it too
    Amount moneyOnStart = 0;
    int cameraQ = 0, cameraR = 0;  // the hex that the camera first shows
    float mapCoinAwardK = 1;       // scales the value of coins found on the map
    SectorsSettings sectors;       // of a main level
    std::vector<LevelMapData> mapData;

    void Fields(auto& field) {
        field("name", name);
        field("moneyOnStart", moneyOnStart);
        field("cameraQ", cameraQ);
        field("cameraR", cameraR);
        field("mapCoinAwardK", mapCoinAwardK);
        field("sectors", sectors);
        field("mapData", mapData);
    }
};

// The levels of the main chain and those of the territory event.
struct LevelsSettings {
    std::vector<LevelData> mainLevels;
    std::vector<LevelData> ctLevels;

    // Returns the first level of that name, or nullptr.
    static const LevelData* Find(const std::vector<LevelData>& levels, std::string_view name);

    void Fields(auto& field) {
        field("mainLevels", mainLevels);
        field("ctLevels", ctLevels);
    }
};

}  // namespace mapwright
