#include "shell/view/Scenery.h"

#include "shell/view/HexChance.h"
#include "shell/view/IMapLayer.h"

namespace mapwright {
namespace {

constexpr float groundPerHeight = 1.3f;  // that a plant covers behind it
constexpr Color white, lockedPlant = Color::FromHex(0xCAD6EC, 0.7f), closedPlant = Color::FromHex(0xDCE6C8, 0.85f);

const std::string& Pick(const std::vector<std::string>& list, float part) {
    return list[std::min(static_cast<std::size_t>(part * static_cast<float>(list.size())), list.size() - 1)];
}

// What stands on the land is greyer until that is bought, and then takes a little of its colour.
Color TintOn(const HexTile& tile) {
    if (tile.locked) return lockedPlant;
    return tile.open ? Lerp(white, tile.color, 0.25f) : closedPlant;
}

bool IsBuiltOn(const HexTile& tile) { return !tile.Free() && tile.occupant != Occupant::MapObject; }

}  // namespace

Scenery::Scenery(const Map& map, ConnectionsService& connections, const MapColorPainter& painter, Pictures& pictures)
    : map_(map), connections_(connections), painter_(painter), pictures_(pictures) {
    auto plantAnew = [this](const MapConnection&) { lands_.clear(); };
    listeners_.Add(connections.ConnectionAdded.Connect(plantAnew));
    listeners_.Add(connections.ConnectionBroke.Connect(plantAnew));
}

const Scenery::Land& Scenery::On(const HexTile& tile) {
    auto [found, isNew] = lands_.try_emplace(tile.hex);
    auto& land = found->second;
    if (isNew || land.color != tile.color) {
        auto& palette = painter_.PaletteOf(tile);
        land = {tile.color, Cover(tile, palette), Plant(tile, palette)};
    }
    return land;
}

const Picture& Scenery::Find(const std::string& address) {
    auto [found, isNew] = found_.try_emplace(address);
    if (isNew) found->second = pictures_.Load(address, "Scenery");
    return found->second;
}

std::optional<WorldSprite> Scenery::Cover(const HexTile& tile, const CoreColorData& palette) {
    constexpr Vec2 size{1.6f, 1.24f};
    if (!tile.open || palette.cover.empty()) return {};
    Color tint = palette.coverTint;
    tint.a *= 0.45f + 0.9f * Drift(hexLayout.HexToPixel(tile.hex) * 0.45f, 22);
    const float side = Chance(tile.hex, 30) < 0.5f ? -1 : 1;  // every other one is mirrored
    return WorldSprite{
        .picture = Find(palette.cover), .size = size * Vec2{side, 1}, .pivot = {0.5f, 0.5f}, .tint = tint};
}

std::vector<WorldSprite> Scenery::Plant(const HexTile& tile, const CoreColorData& palette) {
    std::vector<WorldSprite> plants;
    if (palette.trees.empty() || palette.flowers.empty()) return plants;
    const Hex hex = tile.hex;
    const Vec2 middle = hexLayout.HexToPixel(hex);
    const bool isGrove = IsGrove(middle, tile.open ? openGroves : closedGroves);
    const float count = std::floor(isGrove ? 3 + 3 * Chance(hex, 10) : 2.6f * Chance(hex, 10));
    const bool isAtEdge = HidesBorder(tile, middle - Vec2{0.8f, 0}, 1) || HidesBorder(tile, middle + Vec2{0.8f, 0}, 1);
    for (float i = 0; i < count; ++i) {
        auto chance = [&](unsigned use) { return Chance(hex, 100 + 10 * static_cast<unsigned>(i) + use); };
        const bool isTree = !tile.open || chance(0) < (isGrove ? 0.8f : 0.15f);
        // As the seeds of a sunflower: apart from each other, and without rows.
        Vec2 offset = Towards(360 * Chance(hex, 9) + 137.5f * i) * (0.66f * std::sqrt((i + 0.5f) / count));
        const float grown = chance(3);
        const float size = isTree ? Lerp(0.55f, 1.05f, grown * grown) : Lerp(0.45f, 0.75f, grown);
        if (isAtEdge) offset.y = 0.6f * offset.y - 0.25f;  // before the border, so that this can be seen
        if (HidesBorder(tile, middle + offset, size * 0.75f)) continue;
        if (!tile.locked && HidesSomething(middle + offset, size * 0.75f)) continue;
        // Trees of a kind stand together, but for the last. Of the small plants, the first are the most frequent.
        const float treeKind = chance(1) < 0.7f ? TreeKind(middle) : chance(2);
        auto& picture = isTree ? Pick(palette.trees, treeKind) : Pick(palette.flowers, chance(2) * chance(2));
        plants.push_back({.picture = Find(picture),
                          .place = At(offset, 0),
                          .size = {size, size},
                          .pivot = {0.5f, 0.16f},
                          .tint = TintOn(tile),
                          .grey = tile.locked});
    }
    return plants;
}

bool Scenery::HidesBorder(const HexTile& tile, Vec2 foot, float height) const {
    auto* behind = map_.Find(hexLayout.PixelToHex(foot + Vec2{0, height * groundPerHeight}).HexRound());
    return !behind || behind->sector != tile.sector;
}

bool Scenery::HidesSomething(Vec2 foot, float height) const {
    constexpr float fromLine = 0.45f, fromBuilding = 0.85f;
    constexpr Vec2 buildingFoot{0, 0.3f};
    const Vec2 top = foot + Vec2{0, height * groundPerHeight};
    for (auto& line : connections_.AllConnections())
        for (Vec2 point : {foot, (foot + top) / 2, top})
            if (DistanceToLine(point, line->Start(), line->End()) < fromLine) return true;
    for (Hex near : hexLayout.PixelToHex(foot).HexRound().Neighbours()) {
        auto* tile = map_.Find(near);
        if (tile && IsBuiltOn(*tile) &&
            DistanceToLine(hexLayout.HexToPixel(near) - buildingFoot, foot, top) < fromBuilding)
            return true;
    }
    return false;
}

}  // namespace mapwright
