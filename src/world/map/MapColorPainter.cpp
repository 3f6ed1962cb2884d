#include "world/map/MapColorPainter.h"

#include <algorithm>

#include "engine/base/Random.h"
#include "engine/data/AuthoredFile.h"
#include "world/map/MapRules.h"

namespace mapwright {
namespace {

Color PickColor(const std::vector<Color>& colors) { return colors.empty() ? Color{} : Random::Pick(colors); }

}  // namespace

MapColorSettings MapColorSettings::Load(const Files& files) {
    return ReadAuthoredFile<MapColorSettings>(files, "Assets/Settings/MapColors.json", "MapColorSettings");
}

MapColorPainter::MapColorPainter(Map& map, const MapRules& rules, const MapColorSettings& settings,
                                 const SectorsSettings& sectors)
    : map_(map), rules_(rules), settings_(settings), sectors_(sectors) {
    opened_ = map.Opened.Connect([this](Hex hex) { Paint(map_.At(hex)); });
}

void MapColorPainter::PaintAll() {
    for (auto& tile : map_.Tiles()) Paint(tile);
}

void MapColorPainter::Paint(const HexTile& tile) {
    HexTile& painted = map_.Edit(tile.hex);
    if (tile.locked) {
        painted.color = settings_.lockedTile;
    } else if (!tile.open) {
        painted.color = PickColor(settings_.closedTileColors);
    } else {
        auto& palette = PaletteOf(tile);
        const bool isBuiltOn = tile.occupant == Occupant::Building || tile.occupant == Occupant::Track;
        painted.color = isBuiltOn ? palette.colorUnderBuilding : PickColor(palette.colors);
        painted.mountainsColor = PickColor(palette.mountainsColors);
    }
}

const CoreColorData& MapColorPainter::PaletteOf(const HexTile& tile) const {
    static const CoreColorData plain{.colors = {Color{}}, .mountainsColors = {Color{}}};
    auto* sector = sectors_.GetData(tile.sector);
    bool bySector = rules_.colors == HexColors::OfSector;
    auto& palettes = bySector ? settings_.hexColors : settings_.playersColors;
    auto& name = bySector && sector ? sector->colorPresetName : tile.owner;
    auto found = std::ranges::find(palettes, name, &CoreColorData::colorName);
    if (found != palettes.end()) return *found;
    return palettes.empty() ? plain : palettes.front();
}

}  // namespace mapwright
