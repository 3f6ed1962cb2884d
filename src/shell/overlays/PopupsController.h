#pragma once
#include "engine/device/Input.h"
#include "engine/flow/Scope.h"
#include "engine/flow/Signals.h"
#include "shell/overlays/BuildingPopup.h"
#include "shell/ui/Navigator.h"
#include "shell/ui/SecondTaps.h"
#include "world/connections/MapUserInput.h"

namespace mapwright {

// Opens the popup of a tapped building, and closes it when the player turns to something else.
class PopupsController {
public:
    struct Services {
        BuildingPopup& popup;
        Signals& signals;
        Input& input;
        MapUserInput& mapInput;
        IAudioService& audio;
        Navigator& navigator;
        const MapRules& rules;
        const SecondTaps& secondTaps;
    };
    explicit PopupsController(const Services& services);

    void ShowPopupForBuilding(Building& building);
    void CloseAll();
    void Hide();  // works even while a tutorial holds the popups

    // Set while a tutorial holds the popups as they are: none opens and none closes.
    bool IsBlockedByTutorial = false;

private:
    void OnClick(Building& building);

    const Services services_;
    Scope listeners_;
};

}  // namespace mapwright
