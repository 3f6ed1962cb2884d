#pragma once
#include <algorithm>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/math/Geometry.h"

namespace mapwright {

// A colour as the renderer needs it: bytes, with red, green and blue already multiplied by alpha. A colour with an
// alpha of 0 adds light to what lies below.
struct PremultipliedColor {
    std::uint8_t r = 255, g = 255, b = 255, a = 255;
    constexpr PremultipliedColor() = default;
    constexpr PremultipliedColor(std::uint8_t red, std::uint8_t green, std::uint8_t blue, std::uint8_t alpha)
        : r(red), g(green), b(blue), a(alpha) {}
    PremultipliedColor(Color color, float alpha = 1);
    friend bool operator==(PremultipliedColor, PremultipliedColor) = default;
};

// A corner of a triangle: `position` is in pixels from the upper left corner, y down, `texel` in texels of the page.
struct DrawVertex {
    Vec2 position;
    Vec2 texel;
    PremultipliedColor color;
};

struct PixelRect {
    int left = 0, top = 0, right = 0, bottom = 0;
    bool Empty() const { return left >= right || top >= bottom; }
    PixelRect Intersection(const PixelRect& other) const {
        return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
                std::min(bottom, other.bottom)};
    }
    PixelRect Union(const PixelRect& other) const {
        return {std::min(left, other.left), std::min(top, other.top), std::max(right, other.right),
                std::max(bottom, other.bottom)};
    }
    friend bool operator==(const PixelRect&, const PixelRect&) = default;
};

// A frame, ready for the renderer: triangles in drawing order, joined into one command as long as atlas page and clip
// stay the same.
class DrawList {
public:
    struct Command {
        int page = 0;
        PixelRect clip;
        std::uint32_t firstIndex = 0, indexCount = 0;
        std::uint32_t firstVertex = 0, vertexCount = 0;
    };

    void Clear();
    void SetClip(const PixelRect& clip) { clip_ = clip; }
    const PixelRect& Clip() const { return clip_; }

    // Room for new triangles on an atlas page, valid until the next call.
    struct Room {
        DrawVertex* vertices;
        std::uint32_t* indices;
        std::uint32_t firstVertex;  // number of the first new vertex: add it to every index
    };
    Room Add(int page, std::size_t vertexCount, std::size_t indexCount);
    // The page of the latest triangles. Shapes in plain colours can use any page, so they use this one and need no new
    // command.
    int Page() const { return commands_.empty() ? 0 : commands_.back().page; }

    std::span<const DrawVertex> Vertices() const { return {vertices_.data(), vertexCount_}; }
    std::span<const std::uint32_t> Indices() const { return {indices_.data(), indexCount_}; }
    std::span<const Command> Commands() const { return commands_; }

private:
    // These never shrink; the counts say how much of them is in use. Resizing them for each shape would fill the new
    // part with zeros first.
    std::vector<DrawVertex> vertices_;
    std::vector<std::uint32_t> indices_;
    std::size_t vertexCount_ = 0, indexCount_ = 0;
    std::vector<Command> commands_;
    PixelRect clip_{0, 0, 1 << 20, 1 << 20};
};

}  // namespace mapwright
