#include "features/hub/ui/HubBuildingWindow.h"

#include "services/audio/AudioService.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

void HubBuildingWindow::OnFocus() {
    BotWindowPanel().Follow(focused, building, UpgradeBlockedAction());
    FooterInfoPanel().Follow(focused, BotWindowPanel().ExpandButton());
    auto update = [this](HubBuilding& changed) {
        if (changed != building) return;
        UpdateVisual();
        services.audio.Play(Constants::Sound::Buildings::VILLAGE_UPGRADE);
    };
    focused.Add(services.upgrades.UpgradeStarted.Connect(update));
    focused.Add(services.upgrades.UpgradeCompleted.Connect(update));
    UpdateVisual();
    if (!look_.sound.empty()) services.audio.PlayWithFadeIn(look_.sound, 1);
}

void HubBuildingWindow::OnBlur() {
    if (!look_.sound.empty()) services.audio.StopWithFadeOut(look_.sound, 1);
}

void HubBuildingWindow::UpdateVisual() {
    node.Find<Text>("Title").SetKey(look_.headerKey, {std::to_string(services.buildings.ShownLevel(building))});
    FooterInfoPanel().SetupDynamicData(building, std::exchange(neededToExpandUpgradePanel, false));
    BotWindowPanel().UpdateView();
}

}  // namespace mapwright
