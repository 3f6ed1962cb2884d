#include "features/windows/level_map/LevelMapIconCache.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/data/Files.h"
#include "engine/flow/Loop.h"
#include "features/windows/level_map/LevelMapInfoProvider.h"
#include "services/core/catalogues/BuildingSettingProvider.h"
#include "shell/view/Groves.h"
#include "shell/view/HexShapes.h"
#include "shell/view/Shallows.h"
#include "world/map/HexLayout.h"
#include "world/map/MapBorders.h"
#include "world/map/MapColorPainter.h"
#include "world/map/MapData.h"
#include "world/map/MapRules.h"

namespace mapwright {
namespace {

constexpr auto asker = "LevelMapIconCache";

// Picks an index that looks random, but is always the same for a hex.
std::size_t Scatter(Hex hex, std::size_t count) {
    return static_cast<std::size_t>(std::abs(hex.q * hex.q * 31 + hex.r * 17 + hex.q * hex.r * 7)) % 101 % count;
}

// Landmarks are larger than life, so that players can recognise them. Size 0 leaves out things that come and go or lie
// flat, and also the rocket, since the one that flies across the level map starts there.
float SizeOf(BuildingTypes type) {
    switch (type) {
        case BuildingTypes::City:
            return 3.2f;
        case BuildingTypes::Mountains:
            return 2.7f;
        case BuildingTypes::Goal:
        case BuildingTypes::Quest:
        case BuildingTypes::Railroad:
        case BuildingTypes::Village:
            return 0;
        default:
            return 2.1f;
    }
}

Rect BoundsOf(const std::vector<Island::Tile>& tiles) {
    const auto [left, right] = std::ranges::minmax(tiles, {}, [](auto& tile) { return tile.place.x; });
    const auto [near, far] = std::ranges::minmax(tiles, {}, [](auto& tile) { return tile.place.y; });
    return {left.place.x, near.place.y, right.place.x - left.place.x, far.place.y - near.place.y};
}

}  // namespace

Flow<> LevelMapIconCache::LoadIcons() {
    for (auto* list : {&levels_.ClosedLevels(), &levels_.OpenedLevels()})
        for (auto& level : *list) {
            co_await NextFrame();
            if (files_.TryRead(MainMapRules().levelPath(level.levelName))) GetOrLoadIcon(level.levelName);
        }
}

std::shared_ptr<const Island> LevelMapIconCache::GetOrLoadIcon(const std::string& levelName) {
    auto [entry, isNew] = islands_.try_emplace(levelName);
    auto* level = levels_.TryGetLevelDataByName(levelName);
    try {
        if (isNew && level) entry->second = std::make_shared<Island>(Load(*level));
    } catch (const std::exception& error) { Log::Warning(asker, "{}", error.what()); }
    return entry->second;
}

// Returns the trees of a hex: fewer and larger than on the map, and none that would hide a building.
std::vector<Island::Thing> LevelMapIconCache::Grove(Hex hex, const std::vector<std::string>& trees,
                                                    const MapData& data) const {
    std::vector<Island::Thing> grove;
    const Vec2 middle = hexLayout.HexToPixel(hex);
    const auto tree = pictures_.Load(UsualTree(trees, middle), asker);
    const int count = Chance(hex, ChanceOf::PlantCount) < 0.5f ? 1 : 2;
    for (int number = 0; number < count; ++number) {
        const Vec2 offset = SeedPlace(number, count, Chance(hex, ChanceOf::GroveTurn)) * 0.66f;
        const float size = Lerp(1.2f, 1.8f, Chance(hex, ChanceOf::PlantSize, number));
        const bool hidesBuilding = std::ranges::any_of(data.buildings, [&](auto& building) {
            const Vec2 way = hexLayout.HexToPixel(building.At()) - buildingFoot - middle - offset;
            return way.y > 0 && way.y < size && std::abs(way.x) < 0.9f;
        });
        if (!hidesBuilding) grove.push_back({tree, offset, size});
    }
    return grove;
}

Island LevelMapIconCache::Load(const LevelData& level) const {
    const auto data = MapData::Parse(files_.Read(MainMapRules().levelPath(level.name), asker).value_or(""), level.name);
    Map map;
    map.Load(data.Tiles());
    UpdateBorders(map);
    const MapColorPainter painter(map, MainMapRules(), colors_, level.sectors);

    Island island;
    for (auto& hex : map.Tiles()) {
        auto& palette = painter.PaletteOf(hex);
        auto& tile =
            island.tiles.emplace_back(Island::Tile{hexLayout.HexToPixel(hex.hex), {}, ShoreOf(hex), hex.borders, {}});
        if (!palette.colors.empty()) tile.color = palette.colors[Scatter(hex.hex, palette.colors.size())];
        auto* placed = FindAt(data.buildings, hex.hex);
        if (auto* building = placed ? buildings_.GetByGuid(placed->resourceType) : nullptr) {
            if (const float size = SizeOf(building->buildingTypes); size > 0)
                tile.things.push_back({pictures_.Load(building->prefabReference, asker), Vec2{} - buildingFoot, size});
        } else if (!palette.trees.empty() && IsGrove(tile.place, openGroves)) {
            tile.things = Grove(hex.hex, palette.trees, data);
        }
    }
    for (auto& patch : Shallows::Around(map))
        island.shallows.insert(island.shallows.end(), patch.vertices.begin(), patch.vertices.end());
    island.bounds = BoundsOf(island.tiles);
    return island;
}

}  // namespace mapwright
