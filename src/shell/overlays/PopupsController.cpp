#include "shell/overlays/PopupsController.h"

#include "services/core/ids/SoundIds.h"
#include "world/economy/GameplaySignals.h"
#include "world/map/MapRules.h"

namespace mapwright {

PopupsController::PopupsController(BuildingPopup& popup, Signals& signals, Input& input, IAudioService& audio,
                                   Navigator& navigator, const MapRules& rules)
    : popup_(popup), audio_(audio), rules_(rules) {
    auto listen = [&](auto& event, auto handler) { listeners_.Add(event.Connect(handler)); };
    listen(signals.Get<ClickOnBuildingSignal>(), [this](auto& signal) { ShowPopupForBuilding(signal.building); });
    listen(signals.Get<X2BoostActivateSignal>(), [this] { CloseAll(); });
    // A tap on another building closes the popup with its finger down and opens it anew with its finger up.
    listen(input.FingerDown, [this](const Finger& finger) {
        if (!finger.overInterface) CloseAll();
    });
    listen(navigator.WindowOpen, [this] { CloseAll(); });
}

void PopupsController::ShowPopupForBuilding(Building& building) {
    if (IsBlockedByTutorial || popup_.Shown() == &building) return;
    if (popup_.Open(building) && rules_.arePopupsHeard) audio_.Play(Constants::Sound::UI::SMALL_POPUP_OPEN);
}

void PopupsController::CloseAll() {
    if (!IsBlockedByTutorial) Hide();
}

void PopupsController::Hide() { popup_.Hide(); }

}  // namespace mapwright
