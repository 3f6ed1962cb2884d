#pragma once
// How a feature shows things on the map: in each frame it adds them to the map's batch, which sorts them.
//
//     class Trains : public IMapLayer {
//         void AddTo(const MapFrame& frame) override {
//             frame.batch.AddLine(MapDepth::Marks, rails_, 0.3f, steel);
//             for (auto& train : railroad_.Trains())
//                 frame.batch.Add(MapDepth::Things, WorldSprite{.picture = engine_, .place = train.place});
//         }
//     };
//     scene.Bind<Trains>().As<IMapLayer>();
//
// A layer never changes the game, since not every step is drawn. It loads its pictures once, from `Pictures&`.
#include "engine/draw/WorldBatch.h"

namespace mapwright {

struct Building;

// Later layers cover earlier ones. Within a layer, near things cover those behind them.
namespace MapDepth {
enum : WorldBatch::Layer {
    Shelf,  // the lighter sea around the islands
    Waves,  // on the sea, under the shore
    Surf,
    Foam,
    Sand,
    Ground,   // hexes
    Cover,    // grass and leaves on them
    Borders,  // of the sectors
    Marks,    // flat on the hexes, under lines and buildings
    Lines,
    LineMarks,
    Arrows,
    Plants,  // never hide what stands or moves among them
    Drafts,  // lines that plants make no room for: being drawn, refused or broken
    Things,  // buildings and all that moves
    Goods,   // over everything
};
}

inline constexpr float openRise = 0.1f;                        // the height of open land
inline constexpr Vec2 buildingFoot{0, 0.32f};                  // how far a building stands in front of its hex's middle
inline constexpr Color closedTint = Color::FromHex(0xE4EAD4);  // of what stands on closed land
inline Vec3 At(Vec2 ground, float height) { return {ground.x, height, ground.y}; }

struct MapFrame {
    // Effects and animated pictures are made for hexes of this radius, in points.
    static constexpr float pointsPerUnit = 84;
    float DrawingScale() const { return camera.PointsPerUnit() / pointsPerUnit; }  // for WorldBatch::AddDrawing
    // Whether something as large as a hex would be visible at that place.
    bool Shows(Vec3 place) const {
        const float reach = 2 * camera.PointsPerUnit();
        const Vec2 away = camera.WorldToScreen(place).point - camera.screen / 2;
        return std::abs(away.x) < camera.screen.x / 2 + reach && std::abs(away.y) < camera.screen.y / 2 + reach;
    }

    WorldBatch& batch;
    const Camera& camera;
    double now;  // game time, in seconds
};

class IMapLayer {
public:
    virtual ~IMapLayer() = default;
    virtual void AddTo(const MapFrame& frame) = 0;
    // Called before AddTo, for each building: its sprite may be turned, tinted, given another picture or none.
    virtual void ChangeSprite(const Building&, WorldSprite&) {}
};

}  // namespace mapwright
