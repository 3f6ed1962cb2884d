#pragma once
#include <span>
#include <vector>

#include "engine/math/Geometry.h"

namespace mapwright {

// A smooth line through points, its knots. A place on the line is given as the fraction of the line's length that lies
// before it, from 0 to 1. An open line stops at its ends, and a closed one is a loop.
class Spline {
public:
    enum class Shape { Open, Closed };

    Spline() = default;
    explicit Spline(std::vector<Vec3> knots, Shape shape = Shape::Open);

    const std::vector<Vec3>& Knots() const { return knots_; }
    bool IsClosed() const { return shape_ == Shape::Closed; }
    float Length() const { return samples_.empty() ? 0 : samples_.back().way; }

    Vec3 PointAt(float part) const;
    // Returns a vector of length 1, even if the line has no length.
    Vec3 DirectionAt(float part) const;
    // The place on the line that is nearest to the point.
    float Nearest(Vec3 point) const;
    // The length of the line between two places, in either order. Only a closed line continues beyond 0 and 1.
    float LengthBetween(float from, float to) const;

private:
    struct Sample {
        Vec3 point;
        float way;  // from the start
    };
    // Returns a place counted in segments: 2.5 is halfway between the third knot and the fourth.
    float PlaceOf(float part) const;
    Vec3 PointAtPlace(float place) const;
    Vec3 Knot(int index) const;

    std::vector<Vec3> knots_;
    Shape shape_ = Shape::Open;
    std::vector<Sample> samples_;
};

// Joins pieces, each a row of knots in the world, into one line. The first piece gives the direction; each later one is
// reversed if its other end is nearer. A knot at the same place as the one before is dropped.
Spline BuildGlobalSpline(std::span<const std::vector<Vec3>> pieces, Spline::Shape shape = Spline::Shape::Open);

}  // namespace mapwright
