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

DebugConsoleGameObj::DebugConsoleGameObj(UiHierarchyProvider& interface, DebugConsole& console, Navigator& navigator,
                                         RuntimeVariables& thisRun, const ConfigManager& config, IAdsManager& ads,
                                         Commands& commands)
    : view_(interface.root.GetStage().layouts.Build("DebugObject", interface.debugObject)),
      enableButton_(view_.Find("EnableButton")),
      console_(console),
      thisRun_(thisRun),
      ads_(ads) {
    scope_.Add(commands.Add("open_console", "", [this] {
        if (!console_.IsUnlocked()) Build();
        console_.TryShow();
    }));
    if (thisRun.isDebugBuild || thisRun.isConsoleUnlocked || config.IsDebugUser())
        Build();
    else
        Listen(navigator);
}

void DebugConsoleGameObj::Listen(Navigator& navigator) {
    gate_.Add(navigator.WindowOpen.Connect([this](const Window& window) {
        if (!dynamic_cast<const ISettingsWindow*>(&window)) return;
        enableButton_.SetActive(true);
        enableButton_.ActiveScope().Start(WaitForTaps());
    }));
    gate_.Add(navigator.WindowClose.Connect([this](const Window& window) {
        if (dynamic_cast<const ISettingsWindow*>(&window)) enableButton_.SetActive(false);
    }));
}

// Ends when the settings close, so the next time begins at the first tap.
Flow<> DebugConsoleGameObj::WaitForTaps() {
    for (int taps = 0; taps < tapsToEnable; ++taps) co_await enableButton_.Get<Button>().Clicked.Next();
    scope_.Start(AskForCode());
}

Flow<> DebugConsoleGameObj::AskForCode() {
    if (co_await console_.TryAuthentication()) Build();
}

void DebugConsoleGameObj::Build() {
    gate_.End();
    enableButton_.SetActive(false);
    thisRun_.isConsoleUnlocked = true;
    console_.Unlock();
    ShowFPS();
}

void DebugConsoleGameObj::ShowFPS() {
    auto& text = view_.Find("FpsText");
    text.SetActive(!text.SwitchedOn());
}

void DebugConsoleGameObj::TurnOffAds() {
    if (thisRun_.isDebugBuild) ads_.SwitchAds(false);
}

}  // namespace mapwright
