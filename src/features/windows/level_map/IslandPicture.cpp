#include "features/windows/level_map/IslandPicture.h"

#include <algorithm>

#include "engine/draw/Painter.h"
#include "shell/view/HexShapes.h"
#include "shell/view/IMapLayer.h"
#include "shell/view/ShoreColors.h"

namespace mapwright {
namespace {

using namespace ShoreColors;

constexpr Color slate = Color::FromHex(0x7E8FA6), paleSlate = Color::FromHex(0xA5B4C7),
                greyThing = Color::FromHex(0xCAD6EC);
constexpr float margin = 2.3f;  // of water around the island

}  // namespace

void IslandPicture::Draw(Painter& painter) {
    const Rect rect = node.LocalRect();
    if (!island || painter.Hides(rect)) return;
    if (std::pair(island, locked) != drawn_) {
        drawn_ = {island, locked};
        batch_.Clear();
        batch_.AddTriangles(MapDepth::Shelf, island->shallows);
        for (auto& tile : island->tiles) AddTile(tile);
    }
    painter.Within(Transform::Move({rect.x, rect.y}), [&] { batch_.Draw(painter, CameraFor(node.Size())); });
}

Camera IslandPicture::CameraFor(Vec2 size) const {
    Camera camera{.position = At(island->bounds.Center(), 0), .pitch = 40, .screen = size};
    const float width = island->bounds.width + 2 * margin;
    const float height = (island->bounds.height + 2 * margin) * camera.Sine();
    camera.size = std::max(height, width * size.y / size.x) / 2;
    return camera;
}

void IslandPicture::AddTile(const Island::Tile& tile) {
    const float reach = Vec2{island->bounds.width, island->bounds.height}.Length() / 2 + 1;
    const float remoteness = (tile.place - island->bounds.Center()).Length() / reach;
    const float dark = std::clamp(2 * locked - 1 + remoteness, 0.f, 1.f);
    const Vec3 top = At(tile.place, 0.2f + 1.2f * std::sin(dark * std::numbers::pi_v<float>));

    if (tile.shore != 0) {
        constexpr float underLand = 0.5f;
        auto ring = [&](WorldBatch::Layer layer, float radius, Color face, Color side, float height) {
            batch_.Add(layer,
                       WorldHex{At(tile.place, height - 0.7f), radius, height, face, side, 0, underLand, tile.shore});
        };
        ring(MapDepth::Surf, 1.75f, surf, surf, 0);
        ring(MapDepth::Foam, 1.5f, foam, foam, 0);
        ring(MapDepth::Sand, 1.32f, Lerp(sand, paleSlate, dark), Lerp(sandSide, slate, dark), 0.35f);
    }
    const Color face = Lerp(tile.color, slate, dark);
    batch_.Add(MapDepth::Ground,
               WorldHex{.place = top, .height = top.y + 0.3f, .face = face, .side = Darker(face, 0.7f)});
    if (dark < 1) AddBorders(batch_, tile.borders, top, {1, 1, 1, 0.9f * (1 - dark)});
    for (auto& thing : tile.things)
        batch_.Add(MapDepth::Things, WorldSprite{.picture = thing.picture,
                                                 .place = top + At(thing.offset, 0),
                                                 .size = {thing.size, thing.size},
                                                 .pivot = {0.5f, 0.12f},
                                                 .tint = Lerp(Color{}, greyThing, dark),
                                                 .grey = dark > 0.5f});
}

}  // namespace mapwright
