#pragma once
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

// What follows on a window, like the rewards from a chest, comes so soon after it.
constexpr int framesForWhatFollows = 3;

// For who acts on the closing of a window: until no window is open, nor follows on that one.
inline Flow<> AwaitWhatFollows(Navigator& navigator) {
    for (int frame = 0; frame < framesForWhatFollows; ++frame) co_await NextFrame();
    co_await navigator.AwaitAllWindowsClose();
}

// For what opens unasked: until no guide runs and no window is open, nor follows on one that has just closed.
inline Flow<> AwaitFreeScreen(Navigator& navigator, const GuideStatus& guides) {
    while (guides.IsAnyGuideStarted() || navigator.IsAnyWindowOpened()) {
        co_await Until([&] { return !guides.IsAnyGuideStarted(); });
        co_await navigator.AwaitAllWindowsClose();
    }
}

}  // namespace mapwright
