#pragma once
#include <string>
#include <vector>

#include "services/core/catalogues/GameSettings.h"
#include "world/map/MapData.h"

namespace mapwright {

// A level of the territory event in a few words: a quarter of an island, which all four players have alike.
struct CapturePlan {
    std::string name;
    unsigned seed = 1;
    float width = 10, height = 16;  // from the middle to the coast
    std::vector<std::string>
        production;  // chains; the first one begins at the city. Single workshops by their building
    int mountains = 2, lakes = 1;

    void Fields(auto& field) {
        field("name", name);
        field("seed", seed);
        field("width", width);
        field("height", height);
        field("production", production);
        field("mountains", mountains);
        field("lakes", lakes);
    }
};

struct CaptureDraft {
    MapData map;
    LevelData settings;
};

// Throws when the plan can't be laid out.
CaptureDraft LayOutCaptureLevel(const CapturePlan& plan, const GameSettings& settings);

}  // namespace mapwright
