#pragma once
#include <array>

#include "engine/data/Files.h"
#include "engine/draw/Model.h"
#include "engine/draw/Stamp.h"
#include "shell/view/IMapLayer.h"

namespace mapwright {

struct HexTile;

// A model (engine/draw/Model.h) with one colour of paint, for all things on the map that look like it. Its view from
// each side is cached, so that a hundred of them cost little.
//
//     MapModel cart{files, "Cart"};
//     frame.batch.AddDrawing(MapDepth::Things, place, frame.camera.PointsPerUnit(),
//                            [this](Painter& painter) { cart.Draw(painter, {.heading = HeadingOf(forward)}); });
class MapModel {
public:
    MapModel(const Files& files, std::string_view name, Color paint = {});

    // A point of the painter is a world unit.
    void Draw(Painter& painter, Model::View view);
    // For things that stand still on a hex. They are hidden while the hex is locked, and grey until it is open.
    void AddTo(const MapFrame& frame, WorldBatch::Layer layer, const HexTile& tile, Vec3 offset, float heading);

private:
    static constexpr int sides = 120;

    Model model_;
    Color paint_;
    std::array<Stamp, sides> stamps_;
};

// Degrees, counterclockwise from the right.
inline float HeadingOf(Vec3 forward) { return std::atan2(forward.z, forward.x) / degree; }
// At a right angle to a direction, on the side that is farther from the viewer.
inline Vec3 FarSideOf(Vec3 ahead) { return Vec3{-ahead.z, 0, ahead.x} * (ahead.x < 0 ? -1.f : 1.f); }

}  // namespace mapwright
