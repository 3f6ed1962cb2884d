#pragma once
#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// For a window that explains something: "Close" and "Ok" appear only after a second, so that the player looks at the
// window first.
inline void StartCloseButtonAnimations(Node& window) {
    for (auto* name : {"Close", "Ok"}) {
        auto& button = window.Find(name);
        Tween::StopAllOf(button);
        button.place.scale = {0, 0};
        Animate(button, button.place.scale, {1, 1}, 0.3f, {.ease = Ease::Linear, .delay = 1});
    }
}

}  // namespace mapwright
