#include "debug/console/DebugConsoleGameObj.h"

#include "debug/console/DebugConsole.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Layouts.h"
#include "services/core/session/RuntimeVariables.h"
#include "services/wrapper/ConfigManager.h"
#include "services/wrapper/IAdsManager.h"
#include "shell/ui/ISettingsWindow.h"
#include "shell/ui/Navigator.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {
namespace {

constexpr int tapsToEnable = 10;

}  // namespace

DebugConsoleGameObj::DebugConsoleGameObj(const Services& services)
    : services_(services),
      view_(services.interface.root.GetStage().layouts.Build("DebugObject", services.interface.debugObject)),
      enableButton_(view_.Find("EnableButton")) {
    scope_.Add(services.commands.Add("open_console", "", [this] {
        if (!services_.console.IsUnlocked()) Build();
        services_.console.TryShow();
    }));
    auto& thisRun = services.thisRun;
    if (thisRun.isDebugBuild || thisRun.isConsoleUnlocked || services.config.IsDebugUser())
        Build();
    else
        Listen();
}

void DebugConsoleGameObj::Listen() {
    gate_.Add(services_.navigator.WindowOpen.Connect([this](const Window& window) {
        if (!dynamic_cast<const ISettingsWindow*>(&window)) return;
        enableButton_.SetActive(true);
        enableButton_.ActiveScope().Start(WaitForTaps());
    }));
    gate_.Add(services_.navigator.WindowClose.Connect([this](const Window& window) {
        if (dynamic_cast<const ISettingsWindow*>(&window)) enableButton_.SetActive(false);
    }));
}

// This ends when the settings close, so the taps are counted afresh each time.
Flow<> DebugConsoleGameObj::WaitForTaps() {
    for (int taps = 0; taps < tapsToEnable; ++taps) co_await enableButton_.Get<Button>().Clicked.Next();
    scope_.Start(AskForCode());
}

Flow<> DebugConsoleGameObj::AskForCode() {
    if (co_await services_.console.TryAuthentication()) Build();
}

void DebugConsoleGameObj::Build() {
    gate_.End();
    enableButton_.SetActive(false);
    services_.thisRun.isConsoleUnlocked = true;
    services_.console.Unlock();
    ShowFPS();
}

void DebugConsoleGameObj::ShowFPS() {
    auto& text = view_.Find("FpsText");
    text.SetActive(!text.SwitchedOn());
}

void DebugConsoleGameObj::TurnOffAds() {
    if (services_.thisRun.isDebugBuild) services_.ads.SwitchAds(false);
}

}  // namespace mapwright
