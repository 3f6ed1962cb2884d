#pragma once
#include "engine/flow/Tween.h"
#include "engine/widgets/DarkCover.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {

struct BlackoutSettings {
    float maskWidth = 0.0009f;   // how soft the hole's edge is; this is 18 points
    bool withAnimation = false;  // fades in and out
    bool blocksTouches = true;   // off if a lock allows more than what the hole shows
};

// Darkens the screen around the node that a lesson wants the player to touch. The hole follows this target, and touches
// only get through there. The blackout ends with the returned scope, when the next one begins, or when its target is
// removed.
//
//     auto blackout = guideCanvas.SetBlackoutActive(*button, {.withAnimation = true});
class GuideCanvas {
public:
    explicit GuideCanvas(UiHierarchyProvider& interface);

    // The hole has the size of the node and the corners of its shape. The node may be hidden.
    [[nodiscard]] Scope SetBlackoutActive(Node& target, BlackoutSettings settings = {});

private:
    Flow<> Follow(Handle<Node> target, BlackoutSettings settings);
    void CancelBlackout(const BlackoutSettings& settings);

    DarkCover& cover_;
    Tween fade_;
    Scope present_;
};

}  // namespace mapwright
