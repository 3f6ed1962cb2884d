#pragma once
#include "engine/flow/Value.h"
#include "engine/math/Spline.h"
#include "features/transport/goods/Pose.h"

namespace mapwright {

// A boat that appears at its port and then sails out and back along its course for ever, resting briefly at each end.
class PortBoatAnimation {
public:
    static constexpr float speed = 0.5f;  // world units a second

    // The course is in world coordinates; a leg takes as long as one of `length` would. A second call does nothing.
    void Play(Spline course, float length);
    // `timeScale` speeds up legs and rests, but not the boat's appearance, its turns or its wheels.
    void Advance(float seconds, float timeScale);

    bool IsPlaying() const { return isPlaying_; }
    const Spline& Course() const { return course_; }
    float Duration() const { return length_ / speed; }  // of one leg, at time scale 1
    float LegFraction() const;                          // of the current leg's time
    Pose GetPose() const;
    bool HasWake() const;      // not while it rests
    float WheelAngle() const;  // degrees

    Value<bool> isBackwards;  // written whenever the boat sets out
    Event<> Start;            // once, when it has fully appeared

private:
    Vec3 Forward(float part) const;

    Spline course_;
    float length_ = 0;
    bool isPlaying_ = false, hasStarted_ = false;
    double age_ = 0;  // seconds since it began to appear
    float legTime_ = 0;
    float turnLeft_ = 0;  // seconds
};

}  // namespace mapwright
