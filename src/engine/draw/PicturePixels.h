#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/math/Geometry.h"

namespace mapwright {

// The premultiplied pixels of a drawing; none if it can't be drawn.
struct Pixelled {
    int width = 0, height = 0;
    std::vector<std::uint32_t> pixels;
};

Pixelled ReadPixels(const std::string& png);  // or another bitmap format
// The result is exactly this large.
Pixelled DrawSvg(const std::string& svg, int width, int height);
Vec2 SvgSize(const std::string& svg);
// Dashes are drawn one by one, even far outside the picture, so a dashed line of absurd length would take forever.
bool HasEndlessDashes(const std::string& svg);

Pixelled Halved(const Pixelled& from);
void MakeGrey(Pixelled& picture);
Pixelled Silhouette(const Pixelled& picture, int outset);  // white, and wider by `outset` on every side

}  // namespace mapwright
