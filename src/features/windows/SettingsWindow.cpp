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

SettingsWindow::SettingsWindow(Node& view, PlayerPrefsService& player, AudioService& audio, Haptics& haptics,
                               const KwoWrapperGameConfig& config, GDPRManager& consent, const Common& device,
                               NetworkReachabilityService& network, AnalyticsManager& analytics, SaveService& saves,
                               const DatabaseService& store, HintPopupService& hints)
    : Window(view),
      player_(player),
      audio_(audio),
      haptics_(haptics),
      config_(config),
      consent_(consent),
      device_(device),
      network_(network),
      analytics_(analytics),
      saves_(saves),
      store_(store),
      hints_(hints) {}

void SettingsWindow::OnFocus() {
    ShowSwitch("Vibration", player_.IsHapticEnabled, &SettingsWindow::SetVibration);
    ShowSwitch("Sounds", audio_.IsSfxEnabled(), &SettingsWindow::SetSounds);
    ShowSwitch("Music", audio_.IsMusicEnabled(), &SettingsWindow::SetMusic);
    ShowSwitch("LongTap", player_.IsLongTapBreakConnectionEnabled, &SettingsWindow::SetLongTap);
    node.Find("Sounds").SetActive(config_.soundFeatureEnabled == 1);
    node.Find("Music").SetActive(config_.musicFeatureEnabled == 1);

    StartOnClick(focused, {&node.Find<Button>("PrivacyPolicy")},
                 [this](Button& button) { return OpenPrivacyPolicy(button.node); });
    StartOnClick(focused, {&node.Find<Button>("Support")}, [this](Button& button) { return OpenSupport(button.node); });
    auto& revoke = node.Find<Button>("RevokeGdpr");
    revoke.node.SetActive(consent_.IsGdprApplicable().value_or(false));
    focused.Add(revoke.Clicked.Connect([this, &revoke] {
        consent_.RevokeGdprConsent();
        hints_.Show(Settings::CONSENT_WITHDRAWN, revoke.node);
    }));
}

void SettingsWindow::ShowSwitch(std::string_view name, bool isOn, void (SettingsWindow::*set)(bool)) {
    auto& toggle = node.Find<Toggle>(name);
    toggle.Set(isOn);
    focused.Add(toggle.Changed.Connect([this, set](bool isOnNow) { (this->*set)(isOnNow); }));
}

void SettingsWindow::SetVibration(bool isOn) {
    player_.IsHapticEnabled = isOn;
    haptics_.SetEnabled(isOn);
}

void SettingsWindow::SetSounds(bool isOn) {
    player_.IsSoundsSetByUser = true;
    player_.IsSoundsEnabled = isOn;
    audio_.SetSfxLevel(isOn ? audio_.Config().defaultSfxVolume : 0, Keep::ForNextStart);
    if (!isOn) audio_.Stop(audio_.Config().backgroundAmbientMusic);
}

void SettingsWindow::SetMusic(bool isOn) {
    player_.IsMusicSetByUser = true;
    player_.IsMusicEnabled = isOn;
    audio_.SetMusicLevel(isOn ? audio_.Config().defaultMusicVolume : 0, Keep::ForNextStart);
    if (isOn)
        audio_.PlayBackground();
    else
        audio_.StopBackground();
}

void SettingsWindow::SetLongTap(bool isOn) { player_.IsLongTapBreakConnectionEnabled = isOn; }

Flow<bool> SettingsWindow::CheckInternet(const Node& button) {
    co_await network_.CheckNetwork();
    if (!network_.IsReachable()) hints_.Show(Hint::NO_INTERNET_CONNECTION, button);
    co_return network_.IsReachable();
}

Flow<> SettingsWindow::OpenPrivacyPolicy(const Node& button) {
    if (!co_await CheckInternet(button)) co_return;
    if (!OpenPage(consent_.GetPrivacyPolicyLink(), "SettingsWindow")) hints_.Show(Hint::PAGE_NOT_AVAILABLE, button);
}

// Support gets to see the player's state as it is now.
Flow<> SettingsWindow::OpenSupport(const Node& button) {
    if (!co_await CheckInternet(button)) co_return;
    if (!device_.OpenSupportPage()) hints_.Show(Hint::PAGE_NOT_AVAILABLE, button);
    saves_.Commit();
    analytics_.TrackEvent(Constants::Analytics::BD, store_.GetState());
}

}  // namespace mapwright
