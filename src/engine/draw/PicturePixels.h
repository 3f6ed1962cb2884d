#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/math/Geometry.h"

namespace mapwright {

// The pixels of a drawing, premultiplied; none where it can't be drawn.
struct Pixelled {
    int width = 0, height = 0;
    std::vector<std::uint32_t> pixels;
};

Pixelled ReadPixels(const std::string& png);  // or another format made of pixels
// Exactly as large as it is wanted.
Pixelled DrawSvg(const std::string& svg, int width, int height);
Vec2 SvgSize(const std::string& svg);
// Every dash is drawn, also far outside the picture: a dashed line of absurd length would never end.
bool HasEndlessDashes(const std::string& svg);

Pixelled Halved(const Pixelled& from);
void MakeGrey(Pixelled& picture);
Pixelled Silhouette(const Pixelled& picture, int outset);  // white, and wider by so much on every side

}  // namespace mapwright
