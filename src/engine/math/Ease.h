#pragma once
#include <vector>

#include "engine/base/EnumNames.h"
#include "engine/math/Geometry.h"

namespace mapwright {

// How a movement speeds up and slows down.
enum class Ease {
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce
};
constexpr auto NamesOf(Ease) {
    return EnumNames<Ease>({{Ease::Linear, "Linear"},
                            {Ease::InSine, "InSine"},
                            {Ease::OutSine, "OutSine"},
                            {Ease::InOutSine, "InOutSine"},
                            {Ease::InQuad, "InQuad"},
                            {Ease::OutQuad, "OutQuad"},
                            {Ease::InOutQuad, "InOutQuad"},
                            {Ease::InCubic, "InCubic"},
                            {Ease::OutCubic, "OutCubic"},
                            {Ease::InOutCubic, "InOutCubic"},
                            {Ease::InCirc, "InCirc"},
                            {Ease::OutCirc, "OutCirc"},
                            {Ease::InOutCirc, "InOutCirc"},
                            {Ease::InBack, "InBack"},
                            {Ease::OutBack, "OutBack"},
                            {Ease::InOutBack, "InOutBack"},
                            {Ease::InElastic, "InElastic"},
                            {Ease::OutElastic, "OutElastic"},
                            {Ease::InOutElastic, "InOutElastic"},
                            {Ease::InBounce, "InBounce"},
                            {Ease::OutBounce, "OutBounce"},
                            {Ease::InOutBounce, "InOutBounce"}});
}

// A smooth curve through points that were set by hand. It is level before the first point and after the last.
struct Curve {
    std::vector<Vec2> points;  // from left to right
    float operator()(float x) const;
    void Fields(auto& field) { field(points); }
};

// An ease or a curve. A curve has to outlive the movement.
struct Easing {
    Ease ease = Ease::OutQuad;
    float overshoot = 1.70158f;  // strength of the Back eases: at 1.70158, OutBack goes a tenth too far
    const Curve* curve = nullptr;

    Easing() = default;
    Easing(Ease ease, float overshoot = 1.70158f) : ease(ease), overshoot(overshoot) {}
    Easing(const Curve& curve) : curve(&curve) {}
    Easing(Curve&&) = delete;

    float operator()(float t) const;
};

}  // namespace mapwright
