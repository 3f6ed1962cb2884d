#pragma once
#include "engine/math/Geometry.h"

namespace mapwright {

// Looks down on the world at an angle, without perspective: distant things look as large as near ones. Screen points
// are interface points, from the lower left corner.
struct Camera {
    Vec3 position;
    float size = 5;    // half of the view's height, in world units
    float pitch = 50;  // degrees below the horizon
    Vec2 screen{1080, 1920};
    bool isOn = true;

    float Sine() const { return std::sin(pitch * degree); }
    float Cosine() const { return std::cos(pitch * degree); }
    float PointsPerUnit() const { return screen.y / (2 * size); }

    // Projects a vector in the world onto the screen, in world units.
    Vec2 Flattened(Vec3 way) const { return {way.x, way.y * Cosine() + way.z * Sine()}; }

    struct ScreenPoint {
        Vec2 point;
        float depth;  // distance from the camera along its view
    };
    ScreenPoint WorldToScreen(Vec3 place) const {
        auto way = place - position;
        return {screen / 2 + Flattened(way) * PointsPerUnit(), way.z * Cosine() - way.y * Sine()};
    }
    // Returns the place on the ground, where y is 0, that is seen at this point of the screen.
    Vec3 ScreenToGround(Vec2 point) const {
        auto offset = (point - screen / 2) / PointsPerUnit();
        float height = position.y + offset.y * Cosine();
        return {position.x + offset.x, 0, position.z + offset.y * Sine() + height * Cosine() / Sine()};
    }
};

}  // namespace mapwright
