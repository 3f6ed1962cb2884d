#pragma once
#include "shell/ui/Window.h"

namespace mapwright {

class AnalyticsManager;
class Common;
class Container;
class DatabaseService;

// The loading screen: a rocket pulls the progress bar along, and a player who is stuck there can contact support.
class SplashController : public Window {
public:
    SplashController(Node& view, const DatabaseService& database, const Common& common, AnalyticsManager& analytics)
        : Window(view), database_(database), common_(common), analytics_(analytics) {}

    // Shows the splash in a scene without a navigator, for as long as `parent` exists.
    static SplashController& ManualShow(Container& services, Node& parent);
    // Makes the rocket fly to the end of the bar, ten times as fast.
    Tween ForceComplete();

private:
    void OnShow() override;
    Tween FlyRocket(float speed, Ease ease);

    const DatabaseService& database_;
    const Common& common_;
    AnalyticsManager& analytics_;
    Tween flight_;
};

// Binds the splash screen as one of the scene's windows.
void InstallSplash(Container& scene);

}  // namespace mapwright
