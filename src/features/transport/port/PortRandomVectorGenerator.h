#pragma once
#include "engine/base/Random.h"
#include "engine/flow/Event.h"

namespace mapwright {

// The wind at the ports. It changes once in a scene, after ten to twenty seconds.
class PortRandomVectorGenerator {
public:
    float Direction() const { return direction_; }  // degrees around the vertical axis
    Event<> NewDirectionGenerated;

    void Advance(float seconds) {
        if (calm_ <= 0 || (calm_ -= seconds) > 0) return;
        direction_ = Random::Range(0.f, 360.f);
        NewDirectionGenerated.Raise();
    }

private:
    float direction_ = 0;
    float calm_ = Random::Range(10.f, 20.f);
};

}  // namespace mapwright
