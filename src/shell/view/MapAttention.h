#pragma once
#include "engine/nodes/Canvas.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "world/connections/MapUserInput.h"

namespace mapwright {

// During a lesson, the map responds only where the lesson's hand points. Everything else on it that waits for a finger
// looks faint, so that nobody taps it in vain.
class MapAttention {
public:
    MapAttention(const MapUserInput& input, const GuideStatus& guides) : input_(input), guides_(guides) {}

    // While true, nothing that lies on the map can be picked up.
    bool IsHeld() const { return guides_.IsAnyGuideStarted() && input_.AllowedDownHex(); }
    float Alpha() const { return IsHeld() ? Canvas::faint : 1; }  // of what lies on the map
    bool Answers(Hex hex) const { return !IsHeld() || hex == input_.AllowedDownHex() || hex == input_.AllowedUpHex(); }

private:
    const MapUserInput& input_;
    const GuideStatus& guides_;
};

}  // namespace mapwright
