#include "features/windows/level_map/SeaRoute.h"

#include "engine/draw/Painter.h"

namespace mapwright {

// Each leg swings out over the open water beside the island that it leads to.
Spline SeaRoute::Leg(std::size_t stop) const {
    const Vec2 from = stops[stop]->PointIn(node), to = stops[stop + 1]->PointIn(node);
    const float side = to.x < from.x ? 1.f : -1.f, rise = to.y - from.y;
    std::vector<Vec3> knots;
    for (Vec2 knot : {from, from + Vec2{190 * side, 0.42f * rise}, from + Vec2{120 * side, 0.86f * rise}, to})
        knots.push_back({knot.x, knot.y, 0});
    return Spline(std::move(knots));
}

void SeaRoute::Draw(Painter& painter) {
    constexpr int dots = 20;
    constexpr Color ahead{1, 1, 1, 0.55f}, gold = Color::FromHex(0xFFC93C), goldEdge = Color::FromHex(0xD9930D);
    for (std::size_t stop = 0; stop + 1 < stops.size(); ++stop) {
        const float low = stops[stop]->PointIn(node).y, high = stops[stop + 1]->PointIn(node).y;
        if (painter.Hides({node.LocalRect().x, low, node.Size().x, high - low})) continue;
        const Spline leg = Leg(stop);
        for (int dot = 1; dot < dots; ++dot) {
            const float part = static_cast<float>(dot) / dots;
            const Vec3 point = leg.PointAt(part);
            if (static_cast<float>(stop) + part > travelled) {
                painter.DrawCircle({point.x, point.y}, 8, ahead);
            } else {
                painter.DrawCircle({point.x, point.y - 4}, 12, goldEdge);
                painter.DrawCircle({point.x, point.y}, 12, gold);
            }
        }
    }
}

}  // namespace mapwright
