#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/math/Geometry.h"

namespace mapwright {

struct SectorData {
    std::string colorPresetName;    // paints the open hexes of the sector
    std::vector<Vec2> centerHexes;  // its lock stands in the middle of these hexes (q, r), or of all if empty

    void Fields(auto& field) {
        field("colorPresetName", colorPresetName);
        field("centerHexes", centerHexes);
    }
};

// How the sectors of a level look, in order.
struct SectorsSettings {
    std::vector<SectorData> sectors;

    // Sectors are numbered from 1. Returns nullptr for a sector that the level doesn't describe.
    const SectorData* GetData(int id) const {
        return id < 1 || id > static_cast<int>(sectors.size()) ? nullptr : &sectors[id - 1];
    }

    void Fields(auto& field) { field(sectors); }
};

}  // namespace mapwright
