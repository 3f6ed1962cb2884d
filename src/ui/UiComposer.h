#pragma once
#include "engine/Input.h"
#include "ui/CurrencyContainerManager.h"

namespace mapwright {

// Joins a scene's interface to its windows: what is open decides which of its layers show.
class UiComposer {
public:
    UiComposer(UiHierarchyProvider& interface, ScreenStack& windows, CurrencyContainerManager& currencies,
               Input& input);

    // The interface stays invisible until the scene's logic starts.
    void Initialize();
    void StartLogic() { interface_.SetVisible(true); }

private:
    void UpdateUiHierarchyVisibility();

    UiHierarchyProvider& interface_;
    ScreenStack& windows_;
    CurrencyContainerManager& currencies_;
    Input& input_;
    Scope scope_;
};

}  // namespace mapwright
