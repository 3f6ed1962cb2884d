#include "features/capture/ui/CtLands.h"

#include "services/core/ids/ContentNames.h"
#include "shell/view/HexShapes.h"
#include "shell/view/MapAnimations.h"
#include "world/economy/Buildings.h"
#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

constexpr Color playersBorder{1, 1, 1, 1};

Color Faded(Color color, float alpha) { return {color.r, color.g, color.b, alpha}; }

// Returns the sides, as bits, on which the neighbouring hex has another owner or none. Sides at the sea don't count,
// since the shore already marks the border.
std::uint8_t BordersOf(const HexTile& tile, const Map& map) {
    std::uint8_t borders = 0;
    for (int direction = 0; direction < 6; ++direction)
        if (auto* neighbour = map.Neighbour(tile, direction); neighbour && neighbour->owner != tile.owner)
            borders |= static_cast<std::uint8_t>(1 << direction);
    return borders;
}

}  // namespace

CtLands::CtLands(Map& map, const Buildings& buildings, CtOwnerFaces& faces, Pictures& pictures)
    : map_(map), faces_(faces), ring_(pictures.Load("Assets/Pictures/Effects/ring.svg", "CtLands")) {
    for (auto emblem : CtOwnerFaces::emblems) emblems_.push_back(pictures.Load(emblem, "CtLands"));
    opened_ = map.Opened.Connect([this, &buildings](Hex hex) {
        if (isSeen_) glowing_.emplace_back(hex, buildings.now + OpenAnimation::duration);
    });
}

void CtLands::AddTo(const MapFrame& frame) {
    isSeen_ = true;
    std::erase_if(glowing_, [&](auto& glow) { return glow.second + glowSeconds <= frame.now; });
    auto isTurning = [&](const HexTile& tile) {
        return std::ranges::any_of(glowing_,
                                   [&](auto& glow) { return glow.first == tile.hex && glow.second > frame.now; });
    };
    for (auto& tile : map_.Tiles()) {
        const Vec3 place = At(hexLayout.HexToPixel(tile.hex), openRise);
        if (!tile.open || tile.owner.empty() || !frame.Shows(place) || isTurning(tile)) continue;
        auto* face = faces_.Of(tile.owner);
        if (!face) continue;
        const bool isPlayers = tile.owner == CtConstants::Global::PLAYER_ID;
        AddBorders(frame.batch, BordersOf(tile, map_), place, isPlayers ? playersBorder : Darker(face->color, 0.55f));
        if (!isPlayers && tile.Free())
            frame.batch.Add(MapDepth::Marks, WorldSprite{.picture = emblems_[static_cast<std::size_t>(face->emblem)],
                                                         .place = place,
                                                         .size = {0.72f, 0.56f},
                                                         .pivot = {0.5f, 0.5f},
                                                         .tint = Faded(Darker(face->color, 0.62f), 0.5f)});
    }
    for (auto& [hex, start] : glowing_)
        if (frame.now >= start) AddGlow(frame, hex, frame.now - start);
}

void CtLands::AddGlow(const MapFrame& frame, Hex hex, double seconds) {
    auto* face = faces_.Of(map_.At(hex).owner);
    if (!face) return;
    const auto part = static_cast<float>(seconds / glowSeconds);
    Color color = Lerp(face->color, playersBorder, 0.35f);
    color.a = 1 - part;
    frame.batch.Add(MapDepth::Marks, WorldSprite{.picture = ring_,
                                                 .place = At(hexLayout.HexToPixel(hex), openRise),
                                                 .size = Vec2{2.f, 1.56f} * (1 + 0.6f * part),
                                                 .pivot = {0.5f, 0.5f},
                                                 .tint = color});
}

}  // namespace mapwright
