#include "features/transport/ui/CargoLabels.h"

#include "features/transport/ui/PortView.h"
#include "features/transport/ui/TrainView.h"

namespace mapwright {

void CargoLabels::AddLabels(LabelFrame& frame) {
    constexpr Vec3 overBoat{0, PortView::seaLevel + 1.75f, 0}, overTrain{0, 1.6f, 0};
    auto& ports = transport_.ports.Ports();
    auto& trains = transport_.railroads.Trains();
    kept_.resize(ports.size() + trains.size());
    auto kept = kept_.begin();
    for (auto& port : ports) {
        auto& label = *kept++;
        if (!port.IsRouteOpen() || port.boatCargo.empty()) continue;
        AddLabel(frame, label, port.boatAnimation.GetPose().position + overBoat, 1, port.boatCargo);
    }
    for (auto& train : trains) {
        auto& label = *kept++;
        if (!train.isLive || train.cargo.empty()) continue;
        const Vec3 place = train.GetPose().position;
        const float outside = TrainView::DistanceToTunnel(place, *train.line) * 2 + 0.6f;
        AddLabel(frame, label, place + overTrain, std::min(outside, 1.f), train.cargo);
    }
}

void CargoLabels::AddLabel(LabelFrame& frame, Kept& kept, Vec3 place, float size,
                           const std::vector<ResourceId>& cargo) const {
    if (size <= 0.1f) return;
    frame.At(place, [&] {
        frame.painter.Within(Transform::Scale({size, size}),
                             [&] { frame.Show(kept, cargo, [&] { Draw(frame.painter, cargo); }); });
    });
}

std::vector<std::vector<const Picture*>> CargoLabels::RowsOf(const std::vector<ResourceId>& cargo) const {
    constexpr std::size_t perRow = 3;
    std::vector<std::vector<const Picture*>> rows;
    for (auto resource : cargo) {
        auto& icon = labels_.IconOf(resource);
        if (!icon) continue;
        if (rows.empty() || rows.back().size() == perRow) rows.emplace_back();
        rows.back().push_back(&icon);
    }
    return rows;
}

// The bubble's tip is at the origin.
void CargoLabels::Draw(Painter& painter, const std::vector<ResourceId>& cargo) const {
    constexpr float step = 42, icon = 38, margin = 7, tip = 10;
    const auto rows = RowsOf(cargo);
    if (rows.empty()) return;
    const Vec2 size =
        Vec2{static_cast<float>(rows[0].size()), static_cast<float>(rows.size())} * step + Vec2{2, 2} * margin;
    LabelPainter::DrawPlate(painter, {0, tip + size.y / 2}, size, 20);
    const Vec2 corners[] = {{0, 0}, {tip + 2, tip + 2}, {-tip - 2, tip + 2}};
    painter.DrawPolygon(corners, {});
    for (float y = tip + size.y - margin - step / 2; auto& row : rows) {
        for (float x = -step * static_cast<float>(row.size() - 1) / 2; auto* picture : row)
            labels_.DrawIcon(painter, *picture, {std::exchange(x, x + step), y}, icon);
        y -= step;
    }
}

}  // namespace mapwright
