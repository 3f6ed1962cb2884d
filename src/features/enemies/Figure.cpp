#include "features/enemies/Figure.h"

#include <algorithm>

#include "engine/flow/Loop.h"
#include "engine/math/Ease.h"

namespace mapwright {

void Scaling::To(float scale, float seconds, float delay) {
    from_ = Value();
    to_ = scale;
    seconds_ = seconds;
    passed_ = -delay;
}

void Scaling::Advance() { passed_ = std::min(passed_ + Loop::stepSeconds, seconds_); }

float Scaling::Value() const { return passed_ >= seconds_ ? to_ : Lerp(from_, to_, Easing()(passed_ / seconds_)); }

void Figure::Enter(State state) {
    state_ = state;
    seconds_ = 0;
}

void Figure::Walk(Spline path, float delay) {
    path_ = std::move(path);
    delay_ = delay;
    Enter(delay > 0 ? State::Waiting : State::Walking);
    MoveTo(0);
}

void Figure::Attack(Vec3 target) {
    Face(target);
    Enter(State::Attacking);
}

void Figure::Face(Vec3 target) {
    const Vec3 way = target - position_;
    if (way.Length() > 0) forward_ = way * (1 / way.Length());
}

Figure::Deed Figure::Advance() {
    scale.Advance();
    Turn();
    const float before = std::exchange(seconds_, seconds_ + Loop::stepSeconds);
    if (state_ == State::Waiting && seconds_ >= delay_) Enter(State::Walking);
    if (state_ == State::Walking) {
        const float walked = seconds_ * settings_->walkSpeed;
        const bool isThere = walked >= path_.Length();
        MoveTo(isThere ? 1 : walked / path_.Length());
        if (isThere) Enter(State::Idle);
        return isThere ? Deed::Arrives : Deed::None;
    }
    auto releases = [&](float time) {
        return std::floor((time - settings_->releaseSeconds) / settings_->attackSeconds);
    };
    return state_ == State::Attacking && releases(seconds_) != releases(before) ? Deed::Releases : Deed::None;
}

float Figure::SecondsInAttack() const { return std::fmod(seconds_, settings_->attackSeconds); }

void Figure::MoveTo(float part) {
    position_ = path_.PointAt(part);
    forward_ = path_.DirectionAt(part);
}

// A figure that walks straight up or down the screen keeps facing the same side.
void Figure::Turn() {
    constexpr float turnSeconds = 0.1f, step = 2 * Loop::stepSeconds / turnSeconds, straight = 0.1f;
    const float towards = std::abs(forward_.x) > straight ? forward_.x : side_;
    side_ = std::clamp(side_ + std::copysign(step, towards), -1.f, 1.f);
}

void Missile::Advance() { passed_ += Loop::stepSeconds; }

}  // namespace mapwright
