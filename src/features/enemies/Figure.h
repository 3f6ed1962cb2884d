#pragma once
#include "engine/math/Spline.h"
#include "features/enemies/MapEnemySettings.h"

namespace mapwright {

// A scale that changes gradually to a new value, quickly at first.
class Scaling {
public:
    explicit Scaling(float scale) : from_(scale), to_(scale) {}
    void To(float scale, float seconds, float delay = 0);
    void Advance();  // by one step
    float Value() const;
    bool HasReached(float scale) const { return to_ == scale && passed_ >= seconds_; }

private:
    float from_, to_, seconds_ = 0, passed_ = 0;
};

// A person on the map: an enemy, a defender, or a member of a parade. After its delay, it walks along its path at its
// own speed. Its owner decides what it does on arrival.
class Figure {
public:
    enum class State { Idle, Waiting, Walking, Attacking, Dead };
    enum class Deed { None, Arrives, Releases };  // Releases: a spear or a bullet leaves

    // The figure is invisible until its `scale` grows.
    explicit Figure(const FigureSettings& settings) : settings_(&settings) {}

    void Walk(Spline path, float delay = 0);
    void Attack(Vec3 target);  // repeatedly
    void Face(Vec3 target);
    void Die() { Enter(State::Dead); }
    Deed Advance();  // by one step

    State GetState() const { return state_; }
    float SecondsInState() const { return seconds_; }
    float SecondsInAttack() const;          // since the current attack began
    float Delay() const { return delay_; }  // of its last walk
    Vec3 Position() const { return position_; }
    Vec3 Forward() const { return forward_; }
    float Side() const { return side_; }  // -1 when it looks to the left, 1 to the right, and between while it turns
    const FigureSettings& Settings() const { return *settings_; }

    Scaling scale{0};

private:
    void Enter(State state);
    void MoveTo(float part);
    void Turn();

    const FigureSettings* settings_;
    Spline path_;
    State state_ = State::Idle;
    float seconds_ = 0, delay_ = 0;
    Vec3 position_, forward_{1, 0, 0};
    float side_ = 1;
};

// A spear or a bullet, which flies straight to where its target was when it left.
class Missile {
public:
    Missile(Vec3 from, Vec3 to, float speed) : from(from), to(to), seconds_((to - from).Length() / speed) {}
    void Advance();  // by one step
    float Progress() const { return HasLanded() ? 1 : passed_ / seconds_; }
    bool HasLanded() const { return passed_ >= seconds_; }

    Vec3 from, to;

private:
    float seconds_, passed_ = 0;
};

}  // namespace mapwright
