#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/flow/Flow.h"
#include "services/core/catalogues/SectorsSettings.h"
#include "world/map/Map.h"

namespace mapwright {

class Files;
struct MapRules;

// The colours of open hexes in a sector and what grows there, or the colours of a player's hexes on the event map.
struct CoreColorData {
    std::string colorName;  // the preset's name; on the event map, the player's id
    std::vector<Color> colors;
    std::vector<Color> mountainsColors;
    Color colorUnderBuilding{0.5f, 0.5f, 0.5f};
    std::string cover;  // a white picture that covers open land, and its tint
    Color coverTint;
    std::vector<std::string> trees, flowers;  // pictures: trees for all land, flowers for open land only

    void Fields(auto& field) {
        field("colorName", colorName);
        field("colors", colors);
        field("mountainsColors", mountainsColors);
        field("colorUnderBuilding", colorUnderBuilding);
        field("cover", cover);
        field("coverTint", coverTint);
        field("trees", trees);
        field("flowers", flowers);
    }
};

// The authored colours of both maps, in "Assets/Settings/MapColors.json".
struct MapColorSettings {
    Color lockedTile;
    std::vector<Color> closedTileColors;
    Color buildingClosed;
    std::vector<CoreColorData> hexColors;
    std::vector<CoreColorData> playersColors;

    static MapColorSettings Load(const Files& files);

    void Fields(auto& field) {
        field("lockedTile", lockedTile);
        field("closedTileColors", closedTileColors);
        field("buildingClosed", buildingClosed);
        field("hexColors", hexColors);
        field("playersColors", playersColors);
    }
};

// Gives each hex a random colour from those that suit its state, and repaints it when it opens.
class MapColorPainter {
public:
    MapColorPainter(Map& map, const MapRules& rules, const MapColorSettings& settings, const SectorsSettings& sectors);

    void Paint(const HexTile& tile);
    void PaintAll();
    const CoreColorData& PaletteOf(const HexTile& tile) const;

private:
    Map& map_;
    const MapRules& rules_;
    const MapColorSettings& settings_;
    const SectorsSettings& sectors_;
    Connection opened_;
};

}  // namespace mapwright
