#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

class Commands;
class ConfigManager;
class DebugConsole;
class IAdsManager;
class Navigator;
class Node;
struct RuntimeVariables;
struct UiHierarchyProvider;

// Decides when a scene has its debug console: from the start in a debug build, for a debug user, and if it was already
// unlocked in this run. Otherwise, ten taps in the upper right corner while the settings are open bring up the question
// for the access code.
class DebugConsoleGameObj {
public:
    struct Services {
        UiHierarchyProvider& interface;
        DebugConsole& console;
        Navigator& navigator;
        RuntimeVariables& thisRun;
        const ConfigManager& config;
        IAdsManager& ads;
        Commands& commands;
    };
    explicit DebugConsoleGameObj(const Services& services);

    void ShowFPS();     // switches the overlay on or off
    void TurnOffAds();  // only in a debug build

private:
    void Listen();
    Flow<> WaitForTaps();
    Flow<> AskForCode();
    void Build();

    const Services services_;
    Node& view_;
    Node& enableButton_;
    Scope scope_, gate_;
};

}  // namespace mapwright
