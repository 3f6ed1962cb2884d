#include "shell/view/Scenery.h"

#include "shell/view/Groves.h"
#include "shell/view/IMapLayer.h"

namespace mapwright {
namespace {

constexpr auto asker = "Scenery";
constexpr float groundPerHeight = 1.3f;  // that a plant covers behind it
constexpr float grownPart = 0.75f;       // of its picture's height
constexpr float fromLine = 0.45f, fromBuilding = 0.85f;
constexpr Color white, lockedPlant = Color::FromHex(0xA9B8D6, 0.55f), closedPlant{1, 1, 1, 0.75f};

// What stands on the land is paler until that is bought, and then takes a little of its colour.
Color TintOn(const HexTile& tile) {
    if (tile.locked) return lockedPlant;
    return tile.open ? Lerp(white, tile.color, 0.25f) : closedPlant;
}

bool IsInGrove(const HexTile& tile) {
    return IsGrove(hexLayout.HexToPixel(tile.hex), tile.open ? openGroves : closedGroves);
}

}  // namespace

Scenery::Scenery(const Map& map, ConnectionsService& connections, const MapColorPainter& painter, Pictures& pictures)
    : map_(map), connections_(connections), painter_(painter), pictures_(pictures) {
    auto plantAnew = [this](const MapConnection& line) { ForgetAlong(line); };
    listeners_.Add(connections.ConnectionAdded.Connect(plantAnew));
    listeners_.Add(connections.ConnectionBroke.Connect(plantAnew));
}

// Where plants could hide the line, which has come or gone.
void Scenery::ForgetAlong(const MapConnection& line) {
    constexpr float farthest = 2.5f;
    std::erase_if(lands_, [&](auto& land) {
        return DistanceToLine(hexLayout.HexToPixel(land.first), line.Start(), line.End()) < farthest;
    });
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

// A few small pictures leave out most of the land, which one as large as the hex would draw as clear pixels.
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
    for (int number = 0; number < count; ++number) {
        const Seed seed{tile, number, count};
        const float size = HowLarge(seed);
        const auto place = Where(seed, size * grownPart);
        if (!place) continue;
        plants.push_back({.sprite = {.picture = pictures_.Load(What(seed, palette), asker),
                                     .place = At(*place, 0),
                                     .size = {size, size},
                                     .pivot = plantFoot,
                                     .tint = TintOn(tile)},
                          .aside = StepsAside(seed, *place, size * grownPart, plants)});
    }
    return plants;
}

bool Scenery::Seed::IsTree() const {
    return !tile.open || Chance(ChanceOf::PlantIsTree) < (IsInGrove(tile) ? 0.8f : 0.15f);
}

// Few large trees among many small ones.
float Scenery::HowLarge(const Seed& seed) {
    const float grown = seed.Chance(ChanceOf::PlantSize);
    return seed.IsTree() ? Lerp(0.55f, 1.05f, grown * grown) : Lerp(0.45f, 0.75f, grown);
}

// Trees of a kind stand together, but for some. Of the small plants, the first are the most frequent.
const std::string& Scenery::What(const Seed& seed, const CoreColorData& palette) {
    const float kind = seed.Chance(ChanceOf::PlantKind);
    if (!seed.IsTree()) return Pick(palette.flowers, kind * kind);
    const bool isUsual = seed.Chance(ChanceOf::TreeIsUsual) < 0.7f;
    return isUsual ? UsualTree(palette.trees, hexLayout.HexToPixel(seed.tile.hex)) : Pick(palette.trees, kind);
}

std::optional<Vec2> Scenery::Where(const Seed& seed, float height) const {
    const Vec2 middle = hexLayout.HexToPixel(seed.tile.hex);
    Vec2 place = SeedPlace(seed.number, seed.count, Chance(seed.tile.hex, ChanceOf::GroveTurn)) * 0.66f;
    const bool isAtBorder =
        HidesBorder(seed.tile, middle - Vec2{0.8f, 0}, 1) || HidesBorder(seed.tile, middle + Vec2{0.8f, 0}, 1);
    if (isAtBorder) place.y = 0.6f * place.y - 0.25f;  // before it, so that it can be seen
    return IsClear(seed.tile, middle + place, height) ? std::optional(place) : std::nullopt;
}

// Beside what lies in the middle: behind it plants would look cut off, and several in a column like a pole.
std::optional<float> Scenery::StepsAside(const Seed& seed, Vec2 place, float height,
                                         std::span<const Plant> others) const {
    constexpr float beside = 0.68f, halfWidth = 0.3f;
    const float nearer = std::copysign(beside, place.x);
    for (float x : {nearer, -nearer}) {
        auto isThere = [x](const Plant& other) { return other.aside && (other.sprite.place.x + *other.aside) * x > 0; };
        if (std::ranges::any_of(others, isThere)) continue;
        const Vec2 foot = hexLayout.HexToPixel(seed.tile.hex) + Vec2{x, place.y};
        const bool hidesBorder = HidesBorder(seed.tile, foot + Vec2{std::copysign(halfWidth, x), 0}, height);
        if (!hidesBorder && IsClear(seed.tile, foot, height)) return x - place.x;
    }
    return std::nullopt;
}

// Whether a plant hides nothing there. Locked land has no lines, and gives away no building.
bool Scenery::IsClear(const HexTile& tile, Vec2 foot, float height) const {
    return !HidesBorder(tile, foot, height) && (tile.locked || !HidesSomething(foot, height));
}

bool Scenery::HidesBorder(const HexTile& tile, Vec2 foot, float height) const {
    auto* behind = map_.Find(hexLayout.PixelToHex(foot + Vec2{0, height * groundPerHeight}).HexRound());
    return !behind || behind->sector != tile.sector;
}

bool Scenery::HidesSomething(Vec2 foot, float height) const {
    const Vec2 top = foot + Vec2{0, height * groundPerHeight};
    for (auto& line : connections_.AllConnections())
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
