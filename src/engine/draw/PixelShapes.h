#pragma once
#include <array>
#include <span>

#include "engine/draw/DrawList.h"

namespace mapwright {

// Plain shapes in pixels, y down, with edges that fade over one pixel.

// Adds a convex polygon, whose points may run in either direction. It starts to fade `inset` pixels inside its edge;
// with 0, there is no gap between neighbours.
void AddPolygon(DrawList& list, std::span<const Vec2> points, PremultipliedColor color, float inset = 0.5f);

enum class LineEnds : std::uint8_t { Flat, Round };
void AddLine(DrawList& list, std::span<const Vec2> points, float width, PremultipliedColor color,
             LineEnds ends = LineEnds::Round);

struct TexelRect {
    float left, top, right, bottom;
};
// Adds an upright or turned rectangle, given by its corners, clockwise from the upper left.
void AddQuad(DrawList& list, int page, const std::array<Vec2, 4>& corners, const TexelRect& texels,
             PremultipliedColor upper, PremultipliedColor lower);
inline void AddQuad(DrawList& list, int page, const std::array<Vec2, 4>& corners, const TexelRect& texels,
                    PremultipliedColor color) {
    AddQuad(list, page, corners, texels, color, color);
}

}  // namespace mapwright
