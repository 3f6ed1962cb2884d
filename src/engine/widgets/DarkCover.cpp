#include "engine/widgets/DarkCover.h"

#include "engine/data/Record.h"
#include "engine/draw/Painter.h"

namespace mapwright {

void DarkCover::Fields(RecordFields& field) { field("color", color); }

float DarkCover::Radius() const { return std::min({hole.radius, hole.rect.width / 2, hole.rect.height / 2}); }

bool DarkCover::HasHoleAt(Vec2 point) const {
    const auto way = point - hole.rect.Center(), straight = Straight();
    const Vec2 beyond{std::max(std::abs(way.x) - straight.x, 0.f), std::max(std::abs(way.y) - straight.y, 0.f)};
    return beyond.Length() <= Radius();
}

Vec2 DarkCover::Straight() const { return {hole.rect.width / 2 - Radius(), hole.rect.height / 2 - Radius()}; }

// Draws rings of triangles around the hole. Neighbours share their corners, so no renderer leaves a seam or darkens
// twice.
void DarkCover::Draw(Painter& painter) {
    constexpr int stepsPerCorner = 12, spokes = 4 * (stepsPerCorner + 1);
    constexpr Vec2 corners[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
    const auto area = node.LocalRect();
    const float clear = Radius() + margin, dark = clear + std::max(softness, 1.f);
    const float far = dark + (area.Center() - hole.rect.Center()).Length() + node.Size().Length();

    auto vertex = [&](int spoke, float distance) {
        const int corner = spoke % spokes / (stepsPerCorner + 1), step = spoke % (stepsPerCorner + 1);
        const float angle = 90.f * static_cast<float>(corner * stepsPerCorner + step) / stepsPerCorner;
        return Painter::Vertex{hole.rect.Center() + Straight() * corners[corner] + Towards(angle) * distance,
                               {color.r, color.g, color.b, distance == clear ? 0 : color.a}};
    };
    std::vector<Painter::Vertex> triangles;
    for (int spoke = 0; spoke < spokes; ++spoke)
        for (auto [inner, outer] : {std::pair(clear, dark), std::pair(dark, far)})
            triangles.insert(triangles.end(),
                             {vertex(spoke, inner), vertex(spoke, outer), vertex(spoke + 1, outer),
                              vertex(spoke, inner), vertex(spoke + 1, outer), vertex(spoke + 1, inner)});
    painter.PushClip(area);
    painter.DrawTriangles(triangles);
    painter.PopClip();
}

}  // namespace mapwright
