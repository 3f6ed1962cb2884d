#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/math/Geometry.h"

namespace mapwright {

// The premultiplied pixels of a drawing; none if it can't be drawn.
struct Bitmap {
    int width = 0, height = 0;
    std::vector<std::uint32_t> pixels;
};

Bitmap ReadPixels(const std::string& png);  // or another bitmap format
// The result is exactly this large.
Bitmap DrawSvg(const std::string& svg, int width, int height);
Vec2 SvgSize(const std::string& svg);
// Dashes are drawn one by one, even far outside the picture, so a dashed line of absurd length would take forever.
bool HasEndlessDashes(const std::string& svg);

Bitmap Halved(const Bitmap& from);
void MakeGrey(Bitmap& picture);
Bitmap Silhouette(const Bitmap& picture, int outset);  // white, and wider by `outset` on every side

}  // namespace mapwright
