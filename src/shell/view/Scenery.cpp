#include "shell/view/Scenery.h"

#include "shell/view/Groves.h"
#include "shell/view/IMapLayer.h"

namespace mapwright {
namespace {

constexpr auto asker = "Scenery";
constexpr float groundPerHeight = 1.3f;  // how much ground a plant hides behind it
constexpr float grownPart = 0.75f;       // the plant's part of its picture's height
constexpr float fromLine = 0.45f, fromBuilding = 0.85f;
constexpr Color white, lockedPlant = Color::FromHex(0xA9B8D6, 0.55f), closedPlant{1, 1, 1, 0.75f};

// Plants are paler until their land is bought, and then take a little of its colour.
Color TintOn(const HexTile& tile) {
    if (tile.locked) return lockedPlant;
    return tile.open ? Lerp(white, tile.color, 0.25f) : closedPlant;
}

bool IsInGrove(const HexTile& tile) {
    return IsGrove(hexLayout.HexToPixel(tile.hex), tile.open ? openGroves : closedGroves);
}

// Whether plants of the hex could hide the line.
bool IsNear(Hex hex, const MapConnection& line) {
    constexpr float farthest = 2.5f;
    return DistanceToLine(hexLayout.HexToPixel(hex), line.Start(), line.End()) < farthest;
}

}  // namespace

Scenery::Scenery(const Map& map, const Buildings& buildings, ConnectionsService& connections,
                 const MapColorPainter& painter, Pictures& pictures)
    : map_(map), buildings_(buildings), connections_(connections), painter_(painter), pictures_(pictures) {
    auto plantAnew = [this](const MapConnection& line) { PlantAlong(line); };
    listeners_.Add(connections.ConnectionAdded.Connect(plantAnew));
    listeners_.Add(connections.ConnectionBroke.Connect(plantAnew));
}

// Hides plants that would cover a new line, and brings them back when a line is gone.
void Scenery::PlantAlong(const MapConnection& line) {
    for (auto& [hex, land] : lands_)
        if (IsNear(hex, line)) PlantAnew(map_.At(hex), land);
}

void Scenery::PlantAnew(const HexTile& tile, Land& land) {
    const auto before = std::exchange(land.plants, Plants(tile, painter_.PaletteOf(tile)));
    for (std::size_t i = 0; i < std::min(before.size(), land.plants.size()); ++i) {
        auto& plant = land.plants[i];
        plant.changed = plant.isThere == before[i].isThere ? before[i].changed : buildings_.now;
        if (!plant.isThere) plant.aside = before[i].aside;  // it disappears where it stands
    }
}

const Scenery::Land& Scenery::On(const HexTile& tile) {
    auto [found, isNew] = lands_.try_emplace(tile.hex);
    auto& land = found->second;
    if (isNew || land.color != tile.color) {
        auto& palette = painter_.PaletteOf(tile);
        land = {tile.color, Cover(tile, palette), Plants(tile, palette)};
    }
    return land;
}

// A few small pictures cost less than one as large as the hex, which would be mostly transparent.
std::vector<WorldSprite> Scenery::Cover(const HexTile& tile, const CoreColorData& palette) {
    constexpr int count = 4;
    constexpr float pointsPerUnit = 100;
    std::vector<WorldSprite> cover;
    if (!tile.open || palette.cover.empty()) return cover;
    const auto picture = pictures_.Load(palette.cover, asker);
    Color tint = palette.coverTint;
    tint.a *= 0.45f + 0.9f * Drift(hexLayout.HexToPixel(tile.hex), DriftOf::Cover, 2.22f);
    for (int number = 0; number < count; ++number) {
        const Vec2 place = SeedPlace(number, count, Chance(tile.hex, ChanceOf::CoverTurn)) * 0.66f;
        const float side = Chance(tile.hex, ChanceOf::CoverMirrored, number) < 0.5f ? -1 : 1;
        cover.push_back({.picture = picture,
                         .place = At(place, 0),
                         .size = picture.Size() / pointsPerUnit * Vec2{side, 1},
                         .pivot = {0.5f, 0.5f},
                         .tint = tint});
    }
    return cover;
}

std::vector<Scenery::Plant> Scenery::Plants(const HexTile& tile, const CoreColorData& palette) {
    std::vector<Plant> plants;
    if (palette.trees.empty() || palette.flowers.empty()) return plants;
    const float abundance = Chance(tile.hex, ChanceOf::PlantCount);
    const int count = static_cast<int>(IsInGrove(tile) ? 3 + 3 * abundance : 2.6f * abundance);
    std::vector<const MapConnection*> lines;
    for (auto& line : connections_.AllConnections())
        if (IsNear(tile.hex, *line)) lines.push_back(line.get());
    for (int number = 0; number < count; ++number) {
        const Seed seed{tile, lines, number, count};
        const float size = HowLarge(seed);
        const Vec2 place = Where(seed);
        plants.push_back({.sprite = {.picture = pictures_.Load(What(seed, palette), asker),
                                     .place = At(place, 0),
                                     .size = {size, size},
                                     .pivot = plantFoot,
                                     .tint = TintOn(tile)},
                          .aside = StepsAside(seed, place, size * grownPart, plants),
                          .isThere = IsClear(seed, hexLayout.HexToPixel(tile.hex) + place, size * grownPart)});
    }
    return plants;
}

bool Scenery::Seed::IsTree() const {
    return !tile.open || Chance(ChanceOf::PlantIsTree) < (IsInGrove(tile) ? 0.8f : 0.15f);
}

// Makes a few trees large and many small.
float Scenery::HowLarge(const Seed& seed) {
    const float grown = seed.Chance(ChanceOf::PlantSize);
    return seed.IsTree() ? Lerp(0.55f, 1.05f, grown * grown) : Lerp(0.45f, 0.75f, grown);
}

// Most trees are of the kind that is usual there. Of the small plants, those listed first are the most frequent.
const std::string& Scenery::What(const Seed& seed, const CoreColorData& palette) {
    const float kind = seed.Chance(ChanceOf::PlantKind);
    if (!seed.IsTree()) return Pick(palette.flowers, kind * kind);
    const bool isUsual = seed.Chance(ChanceOf::TreeIsUsual) < 0.7f;
    return isUsual ? UsualTree(palette.trees, hexLayout.HexToPixel(seed.tile.hex)) : Pick(palette.trees, kind);
}

Vec2 Scenery::Where(const Seed& seed) const {
    const Vec2 middle = hexLayout.HexToPixel(seed.tile.hex);
    Vec2 place = SeedPlace(seed.number, seed.count, Chance(seed.tile.hex, ChanceOf::GroveTurn)) * 0.66f;
    const bool isAtBorder =
        HidesBorder(seed.tile, middle - Vec2{0.8f, 0}, 1) || HidesBorder(seed.tile, middle + Vec2{0.8f, 0}, 1);
    if (isAtBorder) place.y = 0.6f * place.y - 0.25f;  // in front of the border, so that the border can be seen
    return place;
}

// Plants move aside for a coin or a chest in the middle: behind it they would look cut off, and several on the same
// side would look like a pole.
std::optional<float> Scenery::StepsAside(const Seed& seed, Vec2 place, float height,
                                         std::span<const Plant> others) const {
    constexpr float beside = 0.68f, halfWidth = 0.3f;
    const float nearer = std::copysign(beside, place.x);
    for (float x : {nearer, -nearer}) {
        auto isOnThisSide = [x](const Plant& other) {
            return other.isThere && other.aside && (other.sprite.place.x + *other.aside) * x > 0;
        };
        if (std::ranges::any_of(others, isOnThisSide)) continue;
        const Vec2 foot = hexLayout.HexToPixel(seed.tile.hex) + Vec2{x, place.y};
        const bool hidesBorder = HidesBorder(seed.tile, foot + Vec2{std::copysign(halfWidth, x), 0}, height);
        if (!hidesBorder && IsClear(seed, foot, height)) return x - place.x;
    }
    return std::nullopt;
}

// Whether a plant would hide nothing there. Locked land has no lines, and must not give away its buildings.
bool Scenery::IsClear(const Seed& seed, Vec2 foot, float height) const {
    return !HidesBorder(seed.tile, foot, height) && (seed.tile.locked || !HidesSomething(seed, foot, height));
}

bool Scenery::HidesBorder(const HexTile& tile, Vec2 foot, float height) const {
    auto* behind = map_.Find(hexLayout.PixelToHex(foot + Vec2{0, height * groundPerHeight}).HexRound());
    return !behind || behind->sector != tile.sector;
}

bool Scenery::HidesSomething(const Seed& seed, Vec2 foot, float height) const {
    const Vec2 top = foot + Vec2{0, height * groundPerHeight};
    for (auto* line : seed.lines)
        for (Vec2 point : {foot, (foot + top) / 2, top})
            if (DistanceToLine(point, line->Start(), line->End()) < fromLine) return true;
    for (Hex near : hexLayout.PixelToHex(foot).HexRound().Neighbours()) {
        auto* tile = map_.Find(near);
        if (tile && tile->building >= 0 &&
            DistanceToLine(hexLayout.HexToPixel(near) - buildingFoot, foot, top) < fromBuilding)
            return true;
    }
    return false;
}

}  // namespace mapwright
