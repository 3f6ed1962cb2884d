#pragma once
#include <array>
#include <numbers>

#include "engine/math/Geometry.h"
#include "world/map/Hex.h"

namespace mapwright {

// How hexes are laid out on a plane: the matrix from hex to plane, its inverse, and the angle of corner 0 in sixths of
// a turn.
struct Orientation {
    double f0, f1, f2, f3;
    double b0, b1, b2, b3;
    double startAngle;
};

// Turns hexes into points and back. The plane's x and y are the world's x and z.
struct Layout {
    static constexpr double root3 = std::numbers::sqrt3;
    static constexpr Orientation pointy{root3, root3 / 2, 0, 1.5, root3 / 3, -1.0 / 3, 0, 2.0 / 3, 0.5};
    static constexpr Orientation flat{1.5, 0, root3 / 2, root3, 2.0 / 3, 0, -1.0 / 3, root3 / 3, 0};

    Orientation orientation = pointy;
    Vec2 size{1, 1};
    Vec2 origin;

    Vec2 HexToPixel(FractionalHex hex) const;
    Vec3 HexToPixel3(FractionalHex hex) const;  // on the ground
    FractionalHex PixelToHex(Vec2 point) const;
    FractionalHex PixelToHex(Vec3 point) const { return PixelToHex(Vec2{point.x, point.z}); }
    Vec2 HexCornerOffset(int corner) const;  // corners run clockwise on the screen
    std::array<Vec2, 6> PolygonCorners(Hex hex) const;
};

// Every map uses this layout: pointy-topped hexes of radius 1 around the middle of the world.
inline constexpr Layout hexLayout;

}  // namespace mapwright
