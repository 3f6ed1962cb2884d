#include "features/transport/port/PortBoatAnimation.h"

#include <algorithm>
#include <cmath>

#include "engine/math/Ease.h"

namespace mapwright {
namespace {

constexpr float appearSeconds = 0.5f, restSeconds = 0.2f, turnSeconds = 1;

}  // namespace

void PortBoatAnimation::Play(Spline course, float length) {
    if (std::exchange(isPlaying_, true)) return;
    course_ = std::move(course);
    length_ = length;
}

void PortBoatAnimation::Advance(float seconds, float timeScale) {
    if (!isPlaying_) return;
    age_ += seconds;
    if (!hasStarted_) {
        if (age_ < appearSeconds) return;
        hasStarted_ = true;
        Start.Raise();
        return isBackwards.Set(false);
    }
    turnLeft_ = std::max(turnLeft_ - seconds, 0.f);
    legTime_ += seconds * timeScale;
    if (legTime_ < Duration() + restSeconds) return;
    legTime_ -= Duration() + restSeconds;
    turnLeft_ = turnSeconds;
    isBackwards.Set(!isBackwards.Get());
}

float PortBoatAnimation::LegFraction() const { return legTime_ < Duration() ? legTime_ / Duration() : 1; }

Pose PortBoatAnimation::GetPose() const {
    if (!hasStarted_)
        return {course_.PointAt(0), course_.DirectionAt(0.1f),
                Easing(Ease::OutBack)(static_cast<float>(age_) / appearSeconds)};
    const float sailed = Easing(Ease::InOutSine)(LegFraction()), part = isBackwards.Get() ? 1 - sailed : sailed;
    return {course_.PointAt(part), Forward(part), 1};
}

// At each turn, the boat sets out stern first and swings round onto its course.
Vec3 PortBoatAnimation::Forward(float part) const {
    const Vec3 course = course_.DirectionAt(part) * (isBackwards.Get() ? -1.f : 1.f);
    const Vec2 swing = Towards(180 * Easing(Ease::InOutSine)(turnLeft_ / turnSeconds));
    return {course.x * swing.x - course.z * swing.y, course.y, course.x * swing.y + course.z * swing.x};
}

bool PortBoatAnimation::HasWake() const { return hasStarted_ && legTime_ < Duration(); }

float PortBoatAnimation::WheelAngle() const {
    const double cycle = Duration() + 1;
    return static_cast<float>(-360 * Duration() * std::fmod(std::max(age_ - appearSeconds, 0.), cycle) / cycle);
}

}  // namespace mapwright
