#include "engine/math/Spline.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace mapwright {
namespace {
constexpr int samplesPerSegment = 16;
}

Spline::Spline(std::vector<Vec3> knots, Shape shape) : knots_(std::move(knots)), shape_(shape) {
    if (knots_.empty()) return;
    const int segments = static_cast<int>(knots_.size()) - (IsClosed() ? 0 : 1);
    samples_.push_back({knots_.front(), 0});
    for (int i = 1; i <= segments * samplesPerSegment; ++i) {
        const auto point = PointAtPlace(static_cast<float>(i) / samplesPerSegment);
        samples_.push_back({point, samples_.back().way + (point - samples_.back().point).Length()});
    }
}

Vec3 Spline::Knot(int index) const {
    const int count = static_cast<int>(knots_.size());
    return knots_[IsClosed() ? (index + count) % count : std::clamp(index, 0, count - 1)];
}

// At each knot, the line runs parallel to a straight line from the previous knot to the next; the longer a segment, the
// further it keeps that direction.
Vec3 Spline::PointAtPlace(float place) const {
    const int segment = static_cast<int>(place);
    const auto from = Knot(segment), to = Knot(segment + 1);
    const float reach = (to - from).Length() / 3, t = place - static_cast<float>(segment), rest = 1 - t;
    auto pull = [&](int knot) {
        const auto along = Knot(knot + 1) - Knot(knot - 1);
        return along * (reach / std::max(along.Length(), 1e-6f));
    };
    return from * (rest * rest * rest) + (from + pull(segment)) * (3 * rest * rest * t) +
           (to - pull(segment + 1)) * (3 * rest * t * t) + to * (t * t * t);
}

float Spline::PlaceOf(float part) const {
    part = IsClosed() ? part - std::floor(part) : std::clamp(part, 0.f, 1.f);
    const float way = part * Length();
    const auto next = std::ranges::upper_bound(samples_, way, {}, &Sample::way);
    if (next == samples_.end()) return static_cast<float>(samples_.size() - 1) / samplesPerSegment;
    const auto before = std::prev(next);
    return (static_cast<float>(before - samples_.begin()) + (way - before->way) / (next->way - before->way)) /
           samplesPerSegment;
}

Vec3 Spline::PointAt(float part) const { return knots_.empty() ? Vec3() : PointAtPlace(PlaceOf(part)); }

Vec3 Spline::DirectionAt(float part) const {
    constexpr float near = 1e-3f;
    const float middle = IsClosed() ? part : std::clamp(part, near, 1 - near);
    const auto along = PointAt(middle + near) - PointAt(middle - near);
    const float length = along.Length();
    return length > 0 ? along * (1 / length) : Vec3{0, 0, 1};
}

float Spline::Nearest(Vec3 point) const {
    float best = 0, bestDistance = std::numeric_limits<float>::max();
    for (size_t i = 1; i < samples_.size(); ++i) {
        const auto &from = samples_[i - 1], &to = samples_[i];
        const auto along = to.point - from.point;
        const float t = std::clamp(Dot(point - from.point, along) / std::max(along.SquaredLength(), 1e-12f), 0.f, 1.f);
        const float distance = (from.point + along * t - point).SquaredLength();
        if (distance < bestDistance) {
            bestDistance = distance;
            best = Lerp(from.way, to.way, t);
        }
    }
    return Length() > 0 ? best / Length() : 0;
}

float Spline::LengthBetween(float from, float to) const {
    auto onLine = [this](float part) { return IsClosed() ? part : std::clamp(part, 0.f, 1.f); };
    return std::abs(onLine(to) - onLine(from)) * Length();
}

Spline BuildGlobalSpline(std::span<const std::vector<Vec3>> pieces, Spline::Shape shape) {
    constexpr float sameKnot = 0.01f;
    std::vector<Vec3> knots;
    auto fromLast = [&](Vec3 knot) { return (knot - knots.back()).Length(); };
    for (auto piece : pieces) {
        if (!knots.empty() && !piece.empty() && fromLast(piece.back()) < fromLast(piece.front()))
            std::ranges::reverse(piece);
        for (Vec3 knot : piece)
            if (knots.empty() || fromLast(knot) >= sameKnot) knots.push_back(knot);
    }
    return Spline(std::move(knots), shape);
}

}  // namespace mapwright
