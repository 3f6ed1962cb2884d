#pragma once
#include "engine/device/Input.h"
#include "engine/flow/Commands.h"
#include "shell/ui/CurrencyContainerManager.h"

namespace mapwright {

class AdsService;

// Connects a scene's interface with its windows: the open windows decide which layers of the interface show.
class UiComposer {
public:
    UiComposer(UiHierarchyProvider& interface, ScreenStack& windows, CurrencyContainerManager& currencies, Input& input,
               Commands& commands, const AdsService* ads);

    // The interface stays invisible until the scene's logic starts.
    void Initialize();
    void StartLogic() { interface_.SetVisible(true); }

private:
    void PressBack();
    void AddCommands();
    void UpdateUiHierarchyVisibility();

    UiHierarchyProvider& interface_;
    ScreenStack& windows_;
    CurrencyContainerManager& currencies_;
    Input& input_;
    Commands& commands_;
    const AdsService* ads_;
    Scope scope_;
};

}  // namespace mapwright
