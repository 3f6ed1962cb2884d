#include "features/windows/SettingsWindow.h"

#include "engine/device/Haptics.h"
#include "features/windows/WindowsTexts.h"
#include "services/audio/AudioService.h"
#include "services/core/ids/AnalyticsNames.h"
#include "services/core/session/PlayerPrefsService.h"
#include "services/core/texts/HintTexts.h"
#include "services/core/texts/LocalizationKeys.h"
#include "services/persistence/DatabaseService.h"
#include "services/persistence/SaveService.h"
#include "services/wrapper/AnalyticsManager.h"
#include "services/wrapper/DeviceData.h"
#include "services/wrapper/GDPRManager.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "services/wrapper/NetworkReachabilityService.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {

using namespace Constants::Localization;

SettingsWindow::SettingsWindow(Node& view, const Services& services) : Window(view), services_(services) {}

void SettingsWindow::OnFocus() {
    ShowSwitch("Vibration", services_.player.IsHapticEnabled, &SettingsWindow::SetVibration);
    ShowSwitch("Sounds", services_.audio.IsSfxEnabled(), &SettingsWindow::SetSounds);
    ShowSwitch("Music", services_.audio.IsMusicEnabled(), &SettingsWindow::SetMusic);
    ShowSwitch("LongTap", services_.player.IsLongTapBreakConnectionEnabled, &SettingsWindow::SetLongTap);
    node.Find("Sounds").SetActive(services_.config.soundFeatureEnabled == 1);
    node.Find("Music").SetActive(services_.config.musicFeatureEnabled == 1);

    StartOnClick(focused, {&node.Find<Button>("PrivacyPolicy")},
                 [this](Button& button) { return OpenPrivacyPolicy(button.node); });
    StartOnClick(focused, {&node.Find<Button>("Support")}, [this](Button& button) { return OpenSupport(button.node); });
    auto& revoke = node.Find<Button>("RevokeGdpr");
    revoke.node.SetActive(services_.consent.IsGdprApplicable().value_or(false));
    focused.Add(revoke.Clicked.Connect([this, &revoke] {
        services_.consent.RevokeGdprConsent();
        services_.hints.Show(Settings::CONSENT_WITHDRAWN, revoke.node, HintTone::Info,
                             HintPopupService::secondsForSentence);
    }));
}

void SettingsWindow::ShowSwitch(std::string_view name, bool isOn, void (SettingsWindow::*set)(bool)) {
    auto& toggle = node.Find<Toggle>(name);
    toggle.Set(isOn);
    focused.Add(toggle.Changed.Connect([this, set](bool isOnNow) { (this->*set)(isOnNow); }));
}

void SettingsWindow::SetVibration(bool isOn) {
    services_.player.IsHapticEnabled = isOn;
    services_.haptics.SetEnabled(isOn);
}

void SettingsWindow::SetSounds(bool isOn) {
    services_.player.IsSoundsSetByUser = true;
    services_.player.IsSoundsEnabled = isOn;
    services_.audio.SetSfxLevel(isOn ? services_.audio.Config().defaultSfxVolume : 0, Keep::ForNextStart);
    if (!isOn)
        services_.audio.Stop(services_.audio.Config().backgroundAmbientMusic);
    else if (!services_.audio.IsMusicEnabled())
        services_.audio.StopBackground();  // brings back the sounds of nature
}

void SettingsWindow::SetMusic(bool isOn) {
    services_.player.IsMusicSetByUser = true;
    services_.player.IsMusicEnabled = isOn;
    services_.audio.SetMusicLevel(isOn ? services_.audio.Config().defaultMusicVolume : 0, Keep::ForNextStart);
    if (isOn)
        services_.audio.PlayBackground();
    else
        services_.audio.StopBackground();
}

void SettingsWindow::SetLongTap(bool isOn) { services_.player.IsLongTapBreakConnectionEnabled = isOn; }

Flow<bool> SettingsWindow::CheckInternet(const Node& button) {
    co_await services_.network.CheckNetwork();
    if (!services_.network.IsReachable()) services_.hints.Show(Hint::NO_INTERNET_CONNECTION, button);
    co_return services_.network.IsReachable();
}

Flow<> SettingsWindow::OpenPrivacyPolicy(const Node& button) {
    if (!co_await CheckInternet(button)) co_return;
    if (!OpenPage(services_.consent.GetPrivacyPolicyLink(), "The privacy policy"))
        services_.hints.Show(Hint::PAGE_NOT_AVAILABLE, button);
}

// Also sends the player's current state, so that support can see it.
Flow<> SettingsWindow::OpenSupport(const Node& button) {
    if (!co_await CheckInternet(button)) co_return;
    if (!services_.device.OpenSupportPage()) services_.hints.Show(Hint::PAGE_NOT_AVAILABLE, button);
    services_.saves.Commit();
    services_.analytics.TrackEvent(Constants::Analytics::BD, services_.store.GetState());
}

}  // namespace mapwright
