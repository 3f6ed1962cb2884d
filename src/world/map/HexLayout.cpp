#include "world/map/HexLayout.h"

#include <cmath>
#include <numbers>

namespace mapwright {

Vec2 Layout::HexToPixel(FractionalHex hex) const {
    double x = (orientation.f0 * hex.q + orientation.f1 * hex.r) * size.x + origin.x;
    double y = (orientation.f2 * hex.q + orientation.f3 * hex.r) * size.y + origin.y;
    return {static_cast<float>(x), static_cast<float>(y)};
}

Vec3 Layout::HexToPixel3(FractionalHex hex) const {
    Vec2 point = HexToPixel(hex);
    return {point.x, 0, point.y};
}

FractionalHex Layout::PixelToHex(Vec2 point) const {
    double x = (point.x - origin.x) / size.x, y = (point.y - origin.y) / size.y;
    return {orientation.b0 * x + orientation.b1 * y, orientation.b2 * x + orientation.b3 * y};
}

Vec2 Layout::HexCornerOffset(int corner) const {
    double angle = 2 * std::numbers::pi * (orientation.startAngle - corner) / 6;
    return {static_cast<float>(size.x * std::cos(angle)), static_cast<float>(size.y * std::sin(angle))};
}

std::array<Vec2, 6> Layout::PolygonCorners(Hex hex) const {
    std::array<Vec2, 6> corners;
    for (int corner = 0; corner < 6; ++corner) corners[corner] = HexToPixel(hex) + HexCornerOffset(corner);
    return corners;
}

}  // namespace mapwright
