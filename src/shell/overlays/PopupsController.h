#pragma once
#include "engine/device/Input.h"
#include "engine/flow/Scope.h"
#include "engine/flow/Signals.h"
#include "shell/overlays/BuildingPopup.h"
#include "shell/ui/Navigator.h"

namespace mapwright {

// Opens the popup of a tapped building, and closes it when the player turns to something else.
class PopupsController {
public:
    PopupsController(BuildingPopup& popup, Signals& signals, Input& input, IAudioService& audio, Navigator& navigator,
                     const MapRules& rules);

    void ShowPopupForBuilding(Building& building);
    void CloseAll();
    void Hide();  // also while a tutorial holds the popups

    // A tutorial holds the popups as they are: none opens, none closes.
    bool IsBlockedByTutorial = false;

private:
    BuildingPopup& popup_;
    IAudioService& audio_;
    const MapRules& rules_;
    Scope listeners_;
};

}  // namespace mapwright
