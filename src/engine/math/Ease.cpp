#include "engine/math/Ease.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <numbers>

namespace mapwright {
namespace {

constexpr float pi = std::numbers::pi_v<float>;

// Four jumps, each a quarter as high as the one before.
float BounceOut(float t) {
    constexpr struct {
        float end, middle, floor;
    } jumps[] = {{4, 0, 0}, {8, 6, 0.75f}, {10, 9, 0.9375f}, {11, 10.5f, 0.984375f}};
    for (auto [end, middle, floor] : jumps)
        if (t * 11 < end) return 7.5625f * std::pow(t - middle / 11, 2.f) + floor;
    return 1;
}

// One row for each family of eases, in the order of the enum.
using EaseIn = float (*)(float t, float overshoot);
constexpr EaseIn easesIn[] = {
    [](float t, float) { return 1 - std::cos(t * pi / 2); },
    [](float t, float) { return t * t; },
    [](float t, float) { return t * t * t; },
    [](float t, float) { return 1 - std::sqrt(1 - t * t); },
    [](float t, float overshoot) { return t * t * ((overshoot + 1) * t - overshoot); },
    [](float t, float) { return -std::exp2(10 * (t - 1)) * std::sin((t - 1.075f) * 2 * pi / 0.3f); },
    [](float t, float) { return 1 - BounceOut(1 - t); },
};

}  // namespace

float Easing::operator()(float t) const {
    if (curve) return (*curve)(t);
    if (t <= 0 || t >= 1) return std::clamp(t, 0.f, 1.f);
    if (ease == Ease::Linear) return t;
    const auto row = static_cast<int>(ease) - 1;
    const auto easeIn = easesIn[row / 3];
    switch (row % 3) {
        case 0:
            return easeIn(t, overshoot);
        case 1:
            return 1 - easeIn(1 - t, overshoot);
        default:
            return t < 0.5f ? easeIn(2 * t, overshoot) / 2 : 1 - easeIn(2 - 2 * t, overshoot) / 2;
    }
}

float Curve::operator()(float x) const {
    if (points.empty()) return x;
    auto next = std::ranges::upper_bound(points, x, {}, &Vec2::x);
    if (next == points.begin()) return points.front().y;
    if (next == points.end()) return points.back().y;
    const auto from = std::prev(next);
    // At each point, the slope is that of a straight line from the previous point to the next.
    auto slope = [&](auto point) {
        auto before = point == points.begin() ? point : std::prev(point);
        auto after = std::next(point) == points.end() ? point : std::next(point);
        return (after->y - before->y) / std::max(after->x - before->x, 1e-6f);
    };
    const float width = next->x - from->x;
    const float t = (x - from->x) / width, rest = 1 - t;
    return rest * rest * ((1 + 2 * t) * from->y + t * width * slope(from)) +
           t * t * ((3 - 2 * t) * next->y - rest * width * slope(next));
}

}  // namespace mapwright
