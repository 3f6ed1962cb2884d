#include "features/capture/ui/CtBuildingPointers.h"

#include "engine/flow/Loop.h"
#include "engine/math/Ease.h"
#include "world/economy/Buildings.h"
#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

constexpr Color white{1, 1, 1, 1};
constexpr float faceRadius = 46, tip = 22;
constexpr Vec2 pinPlace{0, 104};  // of the face, over the city's roofs
constexpr double takeoverSeconds = 2;

// Returns the scale of a sign. It is larger when the map is seen from far away, so that the owners stay recognisable.
float Readable(LabelDetail detail) { return detail == LabelDetail::Far ? 1.5f : 1; }

void DrawPin(Painter& painter, Vec2 middle, float radius, Color color) {
    const Vec2 corners[] = {middle + Vec2{-radius * 0.45f, -radius * 0.8f},
                            middle + Vec2{radius * 0.45f, -radius * 0.8f}, middle + Vec2{0, -radius - tip}};
    painter.DrawPolygon(corners, color);
    painter.DrawCircle(middle, radius, color);
}

}  // namespace

CtBuildingPointers::CtBuildingPointers(const Map& map, const Buildings& buildings, CtOwnerFaces& faces,
                                       LabelPainter& labels, Pictures& pictures)
    : map_(map),
      buildings_(buildings),
      faces_(faces),
      labels_(labels),
      pictures_(pictures),
      city_(pictures.Load("Assets/Pictures/Icons/home.svg", "CtBuildingPointers")) {}

void CtBuildingPointers::AddLabels(LabelFrame& frame) {
    kept_.resize(buildings_.All().size());
    for (auto& building : buildings_.All()) {
        if (building.Type() != BuildingTypes::City || !building.visible) continue;
        auto& tile = map_.At(building.hex);
        if (building.open && !tile.IsRivals()) continue;
        frame.At(hexLayout.HexToPixel3(building.hex), [&] {
            const float scale = Readable(frame.detail);
            frame.painter.Within({{scale, 0}, {0, scale}, {}}, [&] {
                if (!building.open) return frame.Show(keptClosed_, 0, [&] { DrawClosedCity(frame.painter); });
                const CityPointer city{faces_.Of(tile.owner), IsDebugInfoActive};
                frame.Show(kept_[static_cast<std::size_t>(building.place)], city,
                           [&] { DrawEnemyCity(frame.painter, city, tile.owner); });
            });
        });
    }
    std::erase_if(takeovers_, [&](auto& takeover) { return takeover.start + takeoverSeconds <= frame.now; });
    for (auto& takeover : takeovers_) frame.At(takeover.place, [&] { Draw(frame, takeover); });
}

void CtBuildingPointers::ShowTakeover(Hex hex, std::string_view by) {
    takeovers_.push_back({hexLayout.HexToPixel3(hex), faces_.Of(by), Loop::Current().Seconds()});
}

void CtBuildingPointers::Draw(LabelFrame& frame, const Takeover& takeover) {
    const auto part = static_cast<float>((frame.now - takeover.start) / takeoverSeconds);
    frame.painter.WithAlpha(std::min(1.f, 3 * (1 - part)), [&] {
        frame.painter.Within(Transform::Move({0, 70 * Easing(Ease::OutCubic)(part)}),
                             [&] { DrawFace(frame.painter, takeover.face, {0, 40}); });
    });
}

void CtBuildingPointers::DrawFace(Painter& painter, const OwnerFace* face, Vec2 middle) {
    constexpr float rim = 5, ring = 7, emblem = 34;
    DrawPin(painter, middle, faceRadius + rim, white);
    painter.DrawCircle(middle, faceRadius, face ? face->color : LabelLook::groove);
    painter.DrawCircle(middle, faceRadius - ring, white);
    auto picture = [&](std::string_view address) -> const Picture& {
        auto found = avatars_.find(address);
        if (found == avatars_.end())
            found = avatars_.emplace(address, pictures_.Load(address, "CtBuildingPointers")).first;
        return found->second;
    };
    labels_.DrawIcon(painter, picture(face ? face->avatar : "Assets/Pictures/Avatars/unknown.svg"), middle,
                     2 * (faceRadius - ring));
    if (!face) return;
    const Vec2 corner = middle + Vec2{faceRadius * 0.8f, faceRadius * 0.72f};
    painter.DrawCircle(corner, emblem * 0.62f, white);
    painter.DrawCircle(corner, emblem * 0.5f, Lerp(face->color, LabelLook::ink, 0.45f));
    labels_.DrawIcon(painter, picture(CtOwnerFaces::emblems[face->emblem]), corner, emblem * 0.66f);
}

void CtBuildingPointers::DrawEnemyCity(Painter& painter, const CityPointer& city, std::string_view owner) {
    DrawFace(painter, city.face, pinPlace);
    if (!city.face || city.face->name.empty()) return;
    constexpr float size = 30, margin = 14;
    const auto name = city.hasDebugInfo ? fmt::format("{} {}", city.face->name, owner) : city.face->name;
    const float width = labels_.WidthOf(name, size);
    const float scale = std::min(1.f, LabelLook::widest / (width + 2 * margin));
    painter.Within({{scale, 0}, {0, scale}, {0, LabelLook::foot}}, [&] {
        LabelPainter::DrawPill(painter, {}, {width + 2 * margin, 40});
        labels_.DrawText(painter, name, {-width / 2, 0}, size, LabelLook::ink);
    });
}

void CtBuildingPointers::DrawClosedCity(Painter& painter) {
    constexpr float radius = 32;
    constexpr Color slate = Color::FromHex(0x7E8FA6);
    DrawPin(painter, pinPlace, radius + 4, white);
    painter.DrawCircle(pinPlace, radius, slate);
    labels_.DrawIcon(painter, city_, pinPlace, radius * 1.3f);
}

}  // namespace mapwright
