#pragma once
#include <string>
#include <vector>

#include "services/core/catalogues/GameSettings.h"
#include "world/map/MapData.h"

namespace mapwright {

// A short plan of a level for the territory event: a quarter of an island, which is the same for all four players.
struct CapturePlan {
    std::string name;
    unsigned seed = 1;
    float width = 10, height = 16;  // from the middle to the coast
    // Chains, of which the first begins at the city, or single workshops by their building.
    std::vector<std::string> production;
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
