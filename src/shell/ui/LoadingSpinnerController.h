#pragma once
#include "engine/base/LambdaDisposable.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {

// Covers the interface while the game waits for an answer from outside.
class LoadingSpinnerController {
public:
    explicit LoadingSpinnerController(UiHierarchyProvider& interface) : interface_(interface) {}
    // Shows the spinner until all returned objects are destroyed, however the waits end.
    LambdaDisposable Show() {
        Count(1);
        return LambdaDisposable([this] { Count(-1); });
    }

private:
    void Count(int change) {
        waits_ += change;
        interface_.loadingSpinner.SetActive(waits_ > 0);
    }

    UiHierarchyProvider& interface_;
    int waits_ = 0;
};

}  // namespace mapwright
