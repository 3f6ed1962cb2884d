#pragma once
#include "engine/Input.h"
#include "engine/Scope.h"
#include "engine/Signals.h"
#include "overlays/BuildingPopup.h"
#include "ui/Navigator.h"

namespace mapwright {

// Opens the popup of a tapped building, and closes it when the player turns to something else.
class PopupsController {
public:
    // Without a navigator no window can open.
    PopupsController(Signals& signals, Input& input, IAudioService& audio, Navigator* navigator);

    void SetPopup(BuildingPopup& popup) { popup_ = &popup; }

    void ShowPopupForBuilding(Building& building);
    void CloseAll();
    void Hide();  // also while a tutorial holds the popups

    // A tutorial holds the popups as they are: none opens, none closes.
    bool IsBlockedByTutorial = false;

private:
    IAudioService& audio_;
    Handle<BuildingPopup> popup_;
    Scope listeners_;
};

}  // namespace mapwright
