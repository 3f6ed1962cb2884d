#include "content/workshop/Coast.h"

#include <algorithm>
#include <array>

namespace mapwright {
namespace {

constexpr float turn = 2 * std::numbers::pi_v<float>;
constexpr float strait = 1.35f;  // half the width that water needs so that no line crosses it

// A draft of an island, twice as high as its `size`. All lengths are in units of the world, where a hex is 1.7 wide.
struct Sketch {
    float size = 1;
    Vec2 sides{1, 1};           // -1 swaps left and right, or up and down
    float tilt = 0;             // degrees
    std::array<float, 4> luck;  // from 0 to 1, for whatever an outline leaves to chance

    float AtLeast(float least, float part) const { return std::max(least, part * size); }
};

// Returns how far inland a place lies; the sea is below 0.
using Depth = float(const Sketch& sketch, Vec2 place);

float Oval(Vec2 place, Vec2 radii) {
    return (1 - (place * Vec2{1 / radii.x, 1 / radii.y}).Length()) * std::min(radii.x, radii.y);
}

float Disc(Vec2 place, Vec2 middle, float radius) { return radius - (place - middle).Length(); }

float Round(const Sketch& sketch, Vec2 place) { return Oval(place, {sketch.size * 0.84f, sketch.size}); }

float Coast(const Sketch& sketch, Vec2 place) {
    const float middle = sketch.size * 0.3f * std::sin(place.y / sketch.size * 2.7f + sketch.luck[0] * turn);
    return std::min(sketch.AtLeast(4, 0.17f) - std::abs(place.x - middle) * 0.85f, sketch.size - std::abs(place.y));
}

float Ring(const Sketch& sketch, Vec2 place, float radius, float reach) {
    return sketch.size * reach - std::abs((place * Vec2{1.1f, 0.95f}).Length() - sketch.size * radius);
}

float Crescent(const Sketch& sketch, Vec2 place) {
    const float direction = std::atan2(place.y, place.x) - (sketch.luck[0] - 0.5f) * 1.4f;
    const float bay = (std::abs(std::remainder(direction, turn)) - 0.7f) * place.Length();
    return std::min(Ring(sketch, place, 0.64f, 0.36f), bay);
}

float Lakes(const Sketch& sketch, Vec2 place) {
    float depth = Oval(place, {sketch.size * 0.9f, sketch.size});
    const int count = std::clamp(static_cast<int>(sketch.size / 3.6f), 2, 6);
    for (int lake = 0; lake < count; ++lake) {
        const float angle = (static_cast<float>(lake) / static_cast<float>(count) + sketch.luck[0]) * 360;
        const Vec2 middle = Towards(angle) * sketch.size * (lake % 2 ? 0.56f : 0.48f);
        depth = std::min(depth, -Disc(place, middle, lake % 2 ? 2.1f : 2.9f));
    }
    return depth;
}

float Pass(const Sketch& sketch, Vec2 place) {
    const float waist = 1 - 0.3f * std::exp(-place.y * place.y / sketch.size);
    return Oval(place, {sketch.size * 0.8f * waist, sketch.size});
}

float Atoll(const Sketch& sketch, Vec2 place) { return Ring(sketch, place, 0.68f, 0.32f); }

float Peninsula(const Sketch& sketch, Vec2 place) {
    const float along = place.y / sketch.size + 0.3f;
    const float middle = sketch.size * (0.75f * along * along - 0.35f * along);
    const float arm = std::min(sketch.AtLeast(3.3f, 0.13f) - std::abs(place.x - middle) * 0.8f,
                               std::min(along * sketch.size, sketch.size - place.y));
    return std::max(arm, Disc(place, {0, -0.45f * sketch.size}, 0.55f * sketch.size));
}

float River(const Sketch& sketch, Vec2 place) {
    const float along = sketch.luck[1] < 0.6f ? place.y : place.x, across = sketch.luck[1] < 0.6f ? place.x : place.y;
    const float middle = 0.2f * sketch.size * std::sin(along / sketch.size * 3.5f + sketch.luck[0] * turn);
    const float river = std::abs(across - middle) - strait;
    const float ford = 2.6f - std::abs(along - (sketch.luck[2] - 0.5f) * 0.8f * sketch.size);
    return std::min(Oval(place, {sketch.size * 0.9f, sketch.size}), std::max(river, ford));
}

float Fjords(const Sketch& sketch, Vec2 place) {
    float depth = Oval(place, {sketch.size * 0.95f, sketch.size});
    const int count = std::max(2, static_cast<int>(sketch.size / 4.2f));
    for (int fjord = 0; fjord < count; ++fjord) {
        const float y = sketch.size * (static_cast<float>(2 * fjord + 1) / static_cast<float>(count) - 1) * 0.85f;
        const float inward = place.x * (fjord % 2 ? 1.f : -1.f) + 0.12f * sketch.size;
        depth = std::min(depth, std::max(std::abs(place.y - y) - strait, -inward));
    }
    return depth;
}

float Isthmus(const Sketch& sketch, Vec2 place) {
    const float shift = 0.2f * sketch.size * (sketch.luck[0] + 0.2f), radius = 0.44f + 0.08f * sketch.luck[1];
    const float neck =
        std::min(sketch.AtLeast(2.8f, 0.13f) - std::abs(place.x), 0.5f * sketch.size - std::abs(place.y));
    return std::max({neck, Disc(place, {shift, (1 - radius) * sketch.size}, radius * sketch.size),
                     Disc(place, {-shift, -0.53f * sketch.size}, 0.47f * sketch.size)});
}

float Star(const Sketch& sketch, Vec2 place) {
    const float direction = std::atan2(place.y, place.x) * 5 + sketch.luck[0] * turn;
    return (sketch.size * (0.66f + 0.34f * std::cos(direction)) - place.Length()) * 0.6f;
}

float Spiral(const Sketch& sketch, Vec2 place) {
    const float reach = 3.6f, pitch = 2 * reach + 2 * strait;
    const float turned = std::atan2(place.y, place.x) / turn + 0.5f, length = sketch.size / pitch;
    float depth = Disc(place, {}, reach);
    for (float turns = turned; turns < length; ++turns)
        depth = std::max(depth, std::min(reach - std::abs(place.Length() - pitch * turns), (length - turns) * 20));
    return depth;
}

float Volcano(const Sketch& sketch, Vec2 place) { return Oval(place, {sketch.size * 0.95f, sketch.size}); }

float Ladder(const Sketch& sketch, Vec2 place) {
    const float width = 0.66f * sketch.size, rung = 8.6f, bank = sketch.AtLeast(3.9f, 0.24f);
    const float pond = std::min(width - bank - std::abs(place.x),
                                std::abs(std::remainder(place.y + (sketch.luck[0] - 0.5f) * rung, rung)) - 1.9f);
    return std::min(
        {width - std::abs(place.x), sketch.size - std::abs(place.y), -pond, 1.25f * sketch.size - place.Length()});
}

Depth* DepthOf(Outline outline) {
    switch (outline) {
        case Outline::Coast:
            return Coast;
        case Outline::Crescent:
            return Crescent;
        case Outline::Lakes:
            return Lakes;
        case Outline::Pass:
            return Pass;
        case Outline::Atoll:
            return Atoll;
        case Outline::Peninsula:
            return Peninsula;
        case Outline::River:
            return River;
        case Outline::Fjords:
            return Fjords;
        case Outline::Isthmus:
            return Isthmus;
        case Outline::Star:
            return Star;
        case Outline::Spiral:
            return Spiral;
        case Outline::Volcano:
            return Volcano;
        case Outline::Ladder:
            return Ladder;
        case Outline::Round:
        case Outline::Twins:
        case Outline::Archipelago:
            return Round;
    }
    return Round;
}

bool IsHeight(Outline outline, const Sketch& sketch, Vec2 place) {
    if (outline == Outline::Volcano) return place.Length() < sketch.AtLeast(2, 0.2f);
    if (outline != Outline::Pass) return false;
    const float ridge = 0.25f * place.x * (sketch.luck[1] - 0.5f);
    return std::abs(place.y - ridge) < 1.6f && std::abs(place.x - (sketch.luck[0] - 0.5f) * sketch.size) > 2.8f;
}

// Bends the whole plane, so that coasts wind naturally, no two islands look alike, and rivers keep their width.
Vec2 Bend(const Sketch& sketch, Vec2 place) {
    const auto wave = [&](float along, float phase) {
        return 0.8f * std::sin(along * 0.5f + phase * turn) + 0.5f * std::sin(along * 0.23f + phase * 17) +
               0.25f * std::sin(along * 1.7f + phase * 31);
    };
    const Vec2 bent = place + Vec2{wave(place.y, sketch.luck[2]), wave(place.x, sketch.luck[3])};
    const Vec2 across = Towards(sketch.tilt), up{-across.y, across.x};
    return Vec2{Dot(bent, across), Dot(bent, up)} * sketch.sides;
}

using Hexes = std::unordered_set<Hex>;

int NeighboursIn(const Hexes& land, Hex hex) {
    return static_cast<int>(std::ranges::count_if(hex.Neighbours(), [&](Hex near) { return land.contains(near); }));
}

// The hexes of the largest connected part, from its first one in `all` outwards.
std::vector<Hex> LargestPart(const std::vector<Hex>& all, Hexes& land) {
    std::vector<Hex> largest;
    Hexes seen;
    for (Hex start : all) {
        if (!land.contains(start) || !seen.insert(start).second) continue;
        std::vector part{start};
        for (std::size_t i = 0; i < part.size(); ++i)
            for (Hex near : part[i].Neighbours())
                if (land.contains(near) && seen.insert(near).second) part.push_back(near);
        if (part.size() > largest.size()) largest = std::move(part);
    }
    return largest;
}

// Land without puddles, and without hexes that hang on by a single side.
std::vector<Hex> Draw(Depth* depth, const Sketch& sketch) {
    const int reach = static_cast<int>(sketch.size * 0.8f) + 4;
    auto area = Hex::Spiral({}, reach);
    area.insert(area.begin(), Hex());
    Hexes land;
    for (Hex hex : area)
        if (depth(sketch, Bend(sketch, hexLayout.HexToPixel(hex))) > 0) land.insert(hex);
    for (Hex hex : area) {
        const int neighbours = NeighboursIn(land, hex);
        if (neighbours < 2) land.erase(hex);
        if (neighbours == 6) land.insert(hex);
    }
    return LargestPart(area, land);
}

}  // namespace

Land RaiseLand(Outline outline, int hexes, std::mt19937_64& chance) {
    auto pickSide = [&] { return Random::Range(0, 2, chance) ? 1.f : -1.f; };
    Sketch sketch{.sides = {pickSide(), pickSide()}, .tilt = Random::Range(-20.f, 20.f, chance)};
    for (float& value : sketch.luck) value = Random::Range(0.f, 1.f, chance);
    auto* const depth = DepthOf(outline);
    Land land;
    for (sketch.size = 3; std::ssize(land.hexes) < hexes; land.hexes = Draw(depth, sketch)) sketch.size *= 1.02f;
    for (Hex hex : land.hexes)
        if (IsHeight(outline, sketch, Bend(sketch, hexLayout.HexToPixel(hex)))) land.heights.insert(hex);
    return land;
}

}  // namespace mapwright
