#pragma once
#include "engine/math/Geometry.h"

namespace mapwright {

// Turns, scales, skews and moves points of a plane: point -> origin + point.x * x + point.y * y.
struct Transform {
    Vec2 x{1, 0}, y{0, 1}, origin;

    static Transform Move(Vec2 offset) { return {{1, 0}, {0, 1}, offset}; }
    static Transform Scale(Vec2 factor) { return {{factor.x, 0}, {0, factor.y}, {}}; }
    // Counterclockwise, as y points up.
    static Transform Turn(float degrees) {
        Vec2 right = Towards(degrees);
        return {right, {-right.y, right.x}, {}};
    }

    Vec2 ApplyToVector(Vec2 vector) const { return x * vector.x + y * vector.y; }
    Vec2 Apply(Vec2 point) const { return origin + ApplyToVector(point); }
    // The right one is applied first: (outer * inner).Apply(p) == outer.Apply(inner.Apply(p)).
    friend Transform operator*(const Transform& outer, const Transform& inner) {
        return {outer.ApplyToVector(inner.x), outer.ApplyToVector(inner.y), outer.Apply(inner.origin)};
    }
    float Determinant() const { return x.x * y.y - x.y * y.x; }
    // A transform that flattens everything has no inverse; the result then moves every point to the origin.
    Transform Inverse() const {
        float determinant = Determinant();
        if (determinant == 0) return {{0, 0}, {0, 0}, {}};
        Transform inverse{{y.y / determinant, -x.y / determinant}, {-y.x / determinant, x.x / determinant}, {}};
        inverse.origin = inverse.ApplyToVector(origin) * -1;
        return inverse;
    }
    friend bool operator==(const Transform&, const Transform&) = default;
};

}  // namespace mapwright
