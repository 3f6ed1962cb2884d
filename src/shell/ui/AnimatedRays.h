#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// Rays of light behind something precious. They pop up, and rotate while their node is active.
class AnimatedRays : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    float timeToShowRays = 0.2f, delayBeforeShow = 0.1f, raysFullSpinTime = 10;
    bool playOnEnable = true;

    // Ends once the rays have popped up.
    Flow<> AnimateRays();

    void OnActivated() override;
    void OnDeactivated() override { Tween::StopAllOf(*this); }
};

}  // namespace mapwright
