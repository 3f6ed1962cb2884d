#include "shell/view/MapModel.h"

#include "engine/data/AuthoredFile.h"
#include "world/map/HexLayout.h"
#include "world/map/Map.h"

namespace mapwright {

MapModel::MapModel(const Files& files, std::string_view name, Color paint)
    : model_(ReadAuthoredFile<Model>(files, fmt::format("Assets/Models/{}.json", name), "MapModel")), paint_(paint) {}

void MapModel::Draw(Painter& painter, Model::View view) {
    view.paint = paint_;
    constexpr Model::View plain;
    if (view.grey || view.roll != 0 || view.back != plain.back || view.front != plain.front)
        return model_.Draw(painter, view);

    constexpr float step = 360.f / sides;
    const auto side = (std::lround(view.heading / step) % sides + sides) % sides;
    view.heading = static_cast<float>(side) * step;
    stamps_[side].ShowOrRecord(painter, [&] { model_.Draw(painter, view); });
}

void MapModel::AddTo(const MapFrame& frame, WorldBatch::Layer layer, const HexTile& tile, Vec3 offset, float heading) {
    const Vec3 place = At(hexLayout.HexToPixel(tile.hex), tile.open ? openRise : 0) + offset;
    if (tile.locked || !frame.Shows(place)) return;
    const Model::View view{
        .pitch = frame.camera.pitch, .heading = heading, .grey = tile.open ? std::nullopt : std::optional(closedTint)};
    frame.batch.AddDrawing(layer, place, frame.camera.PointsPerUnit(),
                           [this, view](Painter& painter) { Draw(painter, view); });
}

}  // namespace mapwright
