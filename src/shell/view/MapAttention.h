#pragma once
#include "engine/nodes/Canvas.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "world/connections/MapUserInput.h"

namespace mapwright {

// A lesson lets the map answer only where its hand points. What else waits for a finger there looks faint meanwhile, so
// that nobody taps it in vain.
class MapAttention {
public:
    MapAttention(const MapUserInput& input, const GuideStatus& guides) : input_(input), guides_(guides) {}

    // Nothing that lies about can be picked up.
    bool IsHeld() const { return guides_.IsAnyGuideStarted() && input_.AllowedDownHex(); }
    float Alpha() const { return IsHeld() ? Canvas::faint : 1; }  // of what lies about
    bool Answers(Hex hex) const { return !IsHeld() || hex == input_.AllowedDownHex() || hex == input_.AllowedUpHex(); }

private:
    const MapUserInput& input_;
    const GuideStatus& guides_;
};

}  // namespace mapwright
