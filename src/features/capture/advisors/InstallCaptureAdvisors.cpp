#include "features/capture/advisors/InstallCaptureAdvisors.h"

#include "engine/data/AuthoredFile.h"
#include "features/capture/advisors/AdvisorAppointmentsService.h"
#include "features/capture/advisors/AdvisorsFeature.h"
#include "features/capture/advisors/ui/AdvisorUpgradeWindows.h"
#include "features/capture/advisors/ui/AdvisorWindow.h"
#include "features/capture/advisors/ui/CtAdvisorSelectWindow.h"
#include "features/hub/advisors/ui/InstallAdvisorWindows.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

void InstallRecord(Container& event) {
    event.Keep(ReadAuthoredFile<AdvisorsSettings>(event.Get<Files>(), "Assets/Settings/CtAdvisors.json",
                                                  "InstallCaptureAdvisors"));
    event.Bind<AdvisorDataLayer>();
}

bool AdvisorButtonMarker(AdvisorsFeature& advisors) {
    return From(advisors.Items()).Any([&](auto& advisor) { return advisors.Upgrades().IsItemCanBeUpgraded(advisor); });
}

}  // namespace

void InstallAdvisorCards(Container& event) {
    InstallRecord(event);
    event.Bind<AdvisorRepositoryRegistrator>();
}

void InstallCaptureAdvisorRules(Container& scene) {
    InstallRecord(scene);
    scene.Bind<AdvisorsFeature>();
    scene.Bind<AdvisorAppointmentsService>();
    scene.Bind<CtAdvisorRoster>().As<AdvisorRoster>();
    AddStep(scene, Phase::Initialize, "AdvisorsFeature", &AdvisorAppointmentsService::Initialize);
    AddStep(scene, Phase::Initialize, "AdvisorsFeature", Make<AdvisorRoster>);
}

void InstallCaptureAdvisors(Container& scene) {
    InstallCaptureAdvisorRules(scene);
    scene.Get<Layouts>().Register<AdvisorWindowCard>();

    using enum ResourceKind;
    const std::vector bars{Coin, Crystal, Star};
    BindWindow<AdvisorWindow, IInventoryWindowController>(scene, "AdvisorWindow", {.hidesHud = true, .bars = bars});
    BindWindow<AdvisorUpgradeWindow>(scene, "AdvisorUpgradeWindow", {.lazy = true, .bars = bars});
    BindWindow<BuyAdvisorCardWindow>(scene, "BuyAdvisorCardWindow",
                                     {.layout = "BuyResourcesWindow", .lazy = true, .bars = bars});
    BindWindow<CtAdvisorSelectWindow, AdvisorBuildingSelectWindow>(scene, "CtAdvisorSelectWindow",
                                                                   {.lazy = true, .bars = bars});
    // Here too, tools are upgraded with the main map's stars.
    BindWindow<CtItemUpgradeWindow, IItemUpgradeWindowController>(
        scene, "CtItemUpgradeWindow", {.layout = "BaseUpgradeWindow", .lazy = true, .bars = {Crystal, Star}});
    InstallRosterViews(scene);

    AddHudRow(scene, {.layout = std::string(HudRows::ADVISORS),
                      .side = HudSide::Bottom,
                      .order = 20,
                      .badge = AdvisorButtonMarker,
                      .click = [](Navigator& navigator) { return navigator.Show<AdvisorWindow>(); }});
}

}  // namespace mapwright
