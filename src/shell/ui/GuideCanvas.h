#pragma once
#include "engine/flow/Tween.h"
#include "engine/widgets/DarkCover.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {

struct BlackoutSettings {
    float maskWidth = 0.0009f;   // how soft the hole's edge is; this is 18 points
    bool withAnimation = false;  // fades in and out
    bool blocksTouches = true;   // off where a lock allows more than what the hole shows
};

// Darkens the screen around the node that a lesson wants touched. The hole follows this target, and only there do
// touches get through. The blackout ends with the result, when the next one begins, or when its target is removed.
//
//     auto blackout = guideCanvas.SetBlackoutActive(*button, {.withAnimation = true});
class GuideCanvas {
public:
    explicit GuideCanvas(UiHierarchyProvider& interface);

    // The hole has the node's size and the corners of its shape. A hidden node will do.
    [[nodiscard]] Scope SetBlackoutActive(Node& target, BlackoutSettings settings = {});

private:
    Flow<> Follow(Handle<Node> target, BlackoutSettings settings);
    void CancelBlackout(const BlackoutSettings& settings);

    DarkCover& cover_;
    Tween fade_;
    Scope present_;
};

}  // namespace mapwright
