#include "features/capture/ui/InstallCaptureWindows.h"

#include "features/capture/event/CtInsideEvent.h"
#include "features/capture/pass/CtForgottenRewards.h"
#include "features/capture/ui/CtBattlePassBar.h"
#include "features/capture/ui/CtForgottenRewardsWindow.h"
#include "features/capture/ui/CtInfoWindow.h"
#include "features/capture/ui/CtPremiumWindow.h"
#include "features/capture/ui/CtRunWindows.h"
#include "features/capture/ui/CtUiInvoker.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

enum class Home { EventOnMainMap, EventScene };

// On the main map, the event has its own container, which has to export its windows to the scene.
template <class T>
void BindEventWindow(Container& event, Home home, std::string id, WindowOptions options = {.bars = {}}) {
    options.lazy = true;
    BindWindow<T>(event, std::move(id), std::move(options));
    if (home == Home::EventOnMainMap) event.Export<WindowRow>();
}

void BindRunWindows(Container& event, Home home) {
    BindEventWindow<CtRuleWindow>(event, home, "CtRuleWindow");
    BindEventWindow<CtPremiumWindow>(event, home, "CtPremiumWindow", {.bars = {ResourceKind::Crystal}});
    BindEventWindow<CtPremiumLastChanceConfirmWindow>(event, home, "CtPremiumLastChanceConfirmWindow");
}

void ShowEndOfRun(CtInsideEvent& run, Navigator& navigator, Scope& scope) {
    scope.Add(run.Ended.Connect([&] { scope.Start(navigator.Show<CtFinishWindow>()); }));
}

}  // namespace

void InstallCaptureWindows(Container& event) {
    BindRunWindows(event, Home::EventOnMainMap);
    event.Bind<CtForgottenRewards>();
    BindEventWindow<CtInfoWindow>(event, Home::EventOnMainMap, "CtInfoWindow", {.hidesHud = true, .bars = {}});
    BindEventWindow<CtForgottenRewardsWindow>(event, Home::EventOnMainMap, "CtForgottenRewardsWindow");
}

void InstallCaptureButton(Container& scene) { AddEventUi<CtUiInvoker>(scene, HudRows::CAPTURE_TERRITORIES, 60); }

// Installs the event's windows on its own map, and the bar that shows the pass.
void InstallCaptureInfo(Container& scene) {
    BindRunWindows(scene, Home::EventScene);
    BindEventWindow<CtInsideInfoWindow>(scene, Home::EventScene, "CtInsideInfoWindow");
    BindEventWindow<CtFinishWindow>(scene, Home::EventScene, "CtFinishWindow");
    scene.Get<Layouts>().Register<CtBattlePassBar>();
    AddHudRow(scene, {.layout = std::string(HudRows::CT_BATTLE_PASS_BAR), .side = HudSide::AboveBar, .order = 10});
    AddStep(scene, Phase::StartLogic, anywhere, ShowEndOfRun);
}

}  // namespace mapwright
