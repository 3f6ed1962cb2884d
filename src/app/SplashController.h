#pragma once
#include "shell/ui/Window.h"

namespace mapwright {

class AnalyticsManager;
class Common;
class Container;
class DatabaseService;

// The screen that covers a load: a rocket pulls the bar along, and a player who is stuck there can reach the support.
class SplashController : public Window {
public:
    SplashController(Node& view, const DatabaseService& database, const Common& common, AnalyticsManager& analytics)
        : Window(view), database_(database), common_(common), analytics_(analytics) {}

    // Shows the splash in a scene without a navigator, for as long as `parent` exists.
    static SplashController& ManualShow(Container& services, Node& parent);
    // Makes the rocket fly on to the end, ten times as fast.
    Tween ForceComplete();

private:
    void OnShow() override;
    Tween FlyRocket(float speed, Ease ease);

    const DatabaseService& database_;
    const Common& common_;
    AnalyticsManager& analytics_;
    Tween flight_;
};

// The splash as a row of the scene's window table.
void InstallSplash(Container& scene);

}  // namespace mapwright
