#pragma once
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {

// Covers the interface while the game waits for an answer from outside.
class LoadingSpinnerController {
public:
    explicit LoadingSpinnerController(UiHierarchyProvider& interface) : interface_(interface) {}
    void Show() { interface_.loadingSpinner.SetActive(true); }
    void Hide() { interface_.loadingSpinner.SetActive(false); }

private:
    UiHierarchyProvider& interface_;
};

}  // namespace mapwright
