#pragma once
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

// For what opens unasked: until no guide runs and no window is open, nor follows on one that has just closed.
inline Flow<> AwaitFreeScreen(Navigator& navigator, const GuideStatus& guides) {
    while (guides.IsAnyGuideStarted() || navigator.IsAnyWindowOpened()) {
        co_await Until([&] { return !guides.IsAnyGuideStarted(); });
        co_await navigator.AwaitAllWindowsClose();
    }
}

}  // namespace mapwright
