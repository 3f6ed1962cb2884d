#include "engine/draw/PixelShapes.h"

#include <numbers>

#include "engine/draw/ShapeWriter.h"

namespace mapwright {
namespace {

constexpr PremultipliedColor clear{0, 0, 0, 0};

Vec2 UnitLeftOf(Vec2 from, Vec2 to) {
    Vec2 along = to - from;
    float length = along.Length();
    return length < 1e-6f ? Vec2{} : Vec2{along.y, -along.x} / length;
}

// Returns the vector from a corner to the point where its two edges would meet if they were moved out by 1; it is
// shorter at sharp corners.
Vec2 Miter(Vec2 normal, Vec2 nextNormal) {
    Vec2 sum = normal + nextNormal;
    return sum * (2 / std::max(sum.SquaredLength(), 0.5f));
}

// Adds half a disc, whose flat side is the end of a line.
void AddRoundEnd(DrawList& list, Vec2 middle, Vec2 side, float inner, float outer, PremultipliedColor color) {
    auto steps = static_cast<std::uint32_t>(std::clamp(outer, 4.f, 24.f));
    ShapeWriter writer{list.Add(list.Page(), 1 + 2 * (steps + 1), 9 * steps)};
    std::uint32_t center = writer.Vertex(middle, color);
    for (std::uint32_t i = 0; i <= steps; ++i) {
        float angle = std::numbers::pi_v<float> * static_cast<float>(i) / static_cast<float>(steps);
        float cosine = std::cos(angle), sine = std::sin(angle);
        Vec2 way{side.x * cosine - side.y * sine, side.y * cosine + side.x * sine};
        std::uint32_t rim = writer.Vertex(middle + way * inner, color);
        writer.Vertex(middle + way * outer, clear);
        if (i == 0) continue;
        writer.Triangle(center, rim - 2, rim);
        writer.Quad(rim - 2, rim - 1, rim + 1, rim);
    }
}

}  // namespace

void AddPolygon(DrawList& list, std::span<const Vec2> points, PremultipliedColor color, float inset) {
    auto count = static_cast<std::uint32_t>(points.size());
    if (count < 3) return;
    float area = 0;
    for (std::uint32_t i = 0; i < count; ++i) {
        Vec2 a = points[i], b = points[(i + 1) % count];
        area += a.x * b.y - a.y * b.x;
    }
    float outwards = area > 0 ? 1.f : -1.f;
    ShapeWriter writer{list.Add(list.Page(), 2 * count, 3 * (count - 2) + 6 * count)};
    std::uint32_t first = writer.room.firstVertex;
    Vec2 normal = UnitLeftOf(points[count - 1], points[0]);
    for (std::uint32_t i = 0; i < count; ++i) {
        Vec2 next = UnitLeftOf(points[i], points[(i + 1) % count]);
        Vec2 out = Miter(normal, next) * outwards;
        writer.Vertex(points[i] - out * inset, color);
        writer.Vertex(points[i] + out * (1 - inset), clear);
        normal = next;
    }
    for (std::uint32_t i = 2; i < count; ++i) writer.Triangle(first, first + 2 * (i - 1), first + 2 * i);
    for (std::uint32_t i = 0; i < count; ++i) {
        std::uint32_t a = first + 2 * i, b = first + 2 * ((i + 1) % count);
        writer.Quad(a, a + 1, b + 1, b);
    }
}

void AddLine(DrawList& list, std::span<const Vec2> points, float width, PremultipliedColor color, LineEnds ends) {
    auto count = static_cast<std::uint32_t>(points.size());
    if (count < 2) return;
    if (width < 1) {  // a line thinner than a pixel is drawn fainter instead
        auto fade = [&](std::uint8_t part) { return static_cast<std::uint8_t>(static_cast<float>(part) * width); };
        color = {fade(color.r), fade(color.g), fade(color.b), fade(color.a)};
        width = 1;
    }
    float inner = (width - 1) / 2, outer = (width + 1) / 2;
    Vec2 firstNormal = UnitLeftOf(points[0], points[1]), lastNormal = UnitLeftOf(points[count - 2], points[count - 1]);
    ShapeWriter writer{list.Add(list.Page(), 4 * count, 18 * (count - 1))};
    Vec2 normal = firstNormal;
    for (std::uint32_t i = 0; i < count; ++i) {
        Vec2 next = i + 1 < count ? UnitLeftOf(points[i], points[i + 1]) : normal;
        Vec2 side = Miter(normal, next);
        normal = next;
        std::uint32_t at = writer.Vertex(points[i] + side * outer, clear);
        writer.Vertex(points[i] + side * inner, color);
        writer.Vertex(points[i] - side * inner, color);
        writer.Vertex(points[i] - side * outer, clear);
        if (i == 0) continue;
        for (std::uint32_t strip = 0; strip < 3; ++strip)
            writer.Quad(at - 4 + strip, at + strip, at + strip + 1, at - 3 + strip);
    }
    if (ends == LineEnds::Flat || width < 3) return;
    AddRoundEnd(list, points[0], firstNormal * -1, inner, outer, color);
    AddRoundEnd(list, points[count - 1], lastNormal, inner, outer, color);
}

void AddQuad(DrawList& list, int page, const std::array<Vec2, 4>& corners, const TexelRect& texels,
             PremultipliedColor upper, PremultipliedColor lower) {
    auto room = list.Add(page, 4, 6);
    room.vertices[0] = {corners[0], {texels.left, texels.top}, upper};
    room.vertices[1] = {corners[1], {texels.right, texels.top}, upper};
    room.vertices[2] = {corners[2], {texels.right, texels.bottom}, lower};
    room.vertices[3] = {corners[3], {texels.left, texels.bottom}, lower};
    constexpr std::uint32_t order[] = {0, 1, 2, 0, 2, 3};
    for (int i = 0; i < 6; ++i) room.indices[i] = room.firstVertex + order[i];
}

}  // namespace mapwright
