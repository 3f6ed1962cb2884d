#pragma once
#include "shell/ui/ISettingsWindow.h"
#include "shell/ui/Window.h"

namespace mapwright {

class AnalyticsManager;
class AudioService;
class Common;
class DatabaseService;
class GDPRManager;
class Haptics;
class HintPopupService;
class NetworkReachabilityService;
class PlayerPrefsService;
class SaveService;
struct KwoWrapperGameConfig;

// The settings: switches that take effect at once and are saved, and links to the publisher.
class SettingsWindow : public Window, public ISettingsWindow {
public:
    struct Services {
        PlayerPrefsService& player;
        AudioService& audio;
        Haptics& haptics;
        const KwoWrapperGameConfig& config;
        GDPRManager& consent;
        const Common& device;
        NetworkReachabilityService& network;
        AnalyticsManager& analytics;
        SaveService& saves;
        const DatabaseService& store;
        HintPopupService& hints;
    };
    SettingsWindow(Node& view, const Services& services);

protected:
    void OnFocus() override;

private:
    void ShowSwitch(std::string_view name, bool isOn, void (SettingsWindow::*set)(bool));
    void SetVibration(bool isOn);
    void SetSounds(bool isOn);
    void SetMusic(bool isOn);
    void SetLongTap(bool isOn);
    Flow<bool> CheckInternet(const Node& button);
    Flow<> OpenPrivacyPolicy(const Node& button);
    Flow<> OpenSupport(const Node& button);

    const Services services_;
};

}  // namespace mapwright
