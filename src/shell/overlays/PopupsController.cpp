#include "shell/overlays/PopupsController.h"

#include "engine/base/Log.h"
#include "services/core/ids/SoundIds.h"
#include "world/economy/GameplaySignals.h"
#include "world/map/MapRules.h"

namespace mapwright {

PopupsController::PopupsController(const Services& services) : services_(services) {
    auto listen = [&](auto& event, auto handler) { listeners_.Add(event.Connect(handler)); };
    listen(services.signals.Get<ClickOnBuildingSignal>(), [this](auto& signal) { OnClick(signal.building); });
    listen(services.signals.Get<X2BoostActivateSignal>(), [this] { CloseAll(); });
    // A tap on another building closes the popup when the finger goes down, and opens it there when the finger goes up.
    listen(services.input.FingerDown, [this](const Finger& finger) {
        if (finger.overInterface || IsBlockedByTutorial || services_.secondTaps.IsHasty(finger)) return;
        services_.mapInput.closedPopup = services_.popup.Shown();
        services_.mapInput.closedPopupPlace = services_.popup.View().StageBounds();
        Hide();
    });
    listen(services.navigator.WindowOpen, [this] { CloseAll(); });
}

// The popup should be closed by now: the finger closed it when it went down.
void PopupsController::OnClick(Building& building) {
    if (!IsBlockedByTutorial && services_.popup.Shown() == &building)
        return Log::Error("PopupsController", "Tried to open already opened popup of type {}", NameOf(building.Type()));
    ShowPopupForBuilding(building);
}

void PopupsController::ShowPopupForBuilding(Building& building) {
    if (IsBlockedByTutorial || services_.popup.Shown() == &building) return;
    if (services_.popup.Open(building) && services_.rules.arePopupsHeard)
        services_.audio.Play(Constants::Sound::UI::SMALL_POPUP_OPEN);
}

void PopupsController::CloseAll() {
    if (!IsBlockedByTutorial) Hide();
}

void PopupsController::Hide() { services_.popup.Hide(); }

}  // namespace mapwright
