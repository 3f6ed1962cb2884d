#pragma once
#include "services/core/lifecycle/GuideStatus.h"
#include "world/connections/MapUserInput.h"

namespace mapwright {

// A lesson lets the map answer only where its hand points. What else waits for a finger there looks faint meanwhile, so
// that nobody taps it in vain.
class MapAttention {
public:
    static constexpr float faint = 0.35f;  // the alpha of what doesn't answer

    MapAttention(const MapUserInput& input, const GuideStatus& guides) : input_(input), guides_(guides) {}

    // Nothing that lies about can be picked up.
    bool IsHeld() const { return guides_.IsAnyGuideStarted() && input_.AllowedDownHex(); }
    bool Answers(Hex hex) const { return !IsHeld() || hex == input_.AllowedDownHex() || hex == input_.AllowedUpHex(); }

private:
    const MapUserInput& input_;
    const GuideStatus& guides_;
};

}  // namespace mapwright
