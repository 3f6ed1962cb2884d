#include "shell/view/HexShapes.h"

#include "shell/view/IMapLayer.h"
#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

constexpr int sides = 6;

// Edge i runs from corner i to corner i + 1.
Vec3 Corner(int number) {
    static const auto corners = [] {
        std::array<Vec3, sides> all;
        for (int i = 0; i < sides; ++i)
            all[static_cast<std::size_t>(i)] =
                hexLayout.HexToPixel3(Hex::Direction((i + sides - 1) % sides) + Hex::Direction(i)) * (1.f / 3);
        return all;
    }();
    return corners[static_cast<std::size_t>((number + sides) % sides)];
}

}  // namespace

void AddTurningHex(WorldBatch& batch, const Camera& camera, const WorldHex& hex, Color back, float turn) {
    const float sine = std::sin(turn * degree), cosine = std::cos(turn * degree);
    auto turned = [&](Vec3 way) { return Vec3{way.x * cosine - way.y * sine, way.x * sine + way.y * cosine, way.z}; };
    const Vec3 up{0, hex.height / 2, 0}, middle = hex.place - up, toViewer{0, camera.Sine(), -camera.Cosine()};

    // The first triangle is empty. It only sets the depth of the whole shape.
    std::vector<WorldVertex> vertices(3, {.place = middle});
    auto add = [&](Vec3 outwards, Color color, std::initializer_list<Vec3> corners) {
        if (Dot(turned(outwards), toViewer) <= 0) return;
        for (Vec3 corner : corners) vertices.push_back({.place = middle + turned(corner), .color = color});
    };
    for (int i = 0; i < sides; ++i) {
        const Vec3 one = Corner(i) * hex.radius, other = Corner(i + 1) * hex.radius, down = up * -1;
        add(up, hex.face, {up, one + up, other + up});
        add(down, back, {down, one + down, other + down});
        add(one + other, hex.side, {one + up, other + up, other + down, one + up, other + down, one + down});
    }
    batch.AddTriangles(MapDepth::Things, vertices);
}

std::uint8_t ShoreOf(const HexTile& tile) {
    std::uint8_t shore = 0;
    for (std::size_t direction = 0; direction < sides; ++direction)
        if (tile.neighbours[direction] < 0) shore |= static_cast<std::uint8_t>(1 << direction);
    return shore;
}

void AddBorders(WorldBatch& batch, std::uint8_t borders, Vec3 place, Color color) {
    constexpr float inset = 0.1f, width = 0.07f;
    auto hasEdge = [borders](int direction) { return (borders >> direction & 1) != 0; };
    for (int i = 0; i < sides; ++i) {
        if (!hasEdge(i)) continue;
        // Where the border continues in the next hex, it ends on the edge between the two.
        auto end = [&](int corner, int nextEdge, int nextCorner) {
            const bool goesOnHere = hasEdge((nextEdge + sides) % sides);
            return place + Lerp(Corner(corner), goesOnHere ? Vec3{} : Corner(nextCorner), inset);
        };
        const Vec3 points[] = {end(i, i - 1, i - 1), end(i + 1, i + 1, i + 2)};
        batch.AddLine(MapDepth::Borders, points, width, color);
    }
}

}  // namespace mapwright
