#include "engine/widgets/Layouts.h"
#include "features/hub/HubMarket.h"
#include "features/hub/ui/HubCloudAnimation.h"
#include "features/hub/ui/HubCurrencyContainerController.h"
#include "features/hub/ui/HubDoors.h"
#include "features/hub/ui/HubMarketWindow.h"
#include "features/hub/ui/HubMineWindows.h"
#include "features/hub/ui/HubTownHallWindow.h"
#include "features/hub/ui/HubWindow.h"
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {
namespace {

// Over a building's window lie the bars of what is spent there.
WindowOptions FullScreen(ResourceKind third = ResourceKind::Potion) {
    return {.lazy = true, .hidesHud = true, .bars = {ResourceKind::Crystal, ResourceKind::Hammer, third}};
}

void InstallHubWindows(Container& scene) {
    auto& layouts = scene.Get<Layouts>();
    layouts.Know<HubBotWindowPanel>();
    layouts.Know<HubCloudAnimation>();
    layouts.Know<HubFooterInfoPanel>();
    layouts.Know<HubMainWindowMineResourceObject>();
    layouts.Know<LevelUpBlockedPanel>();
    layouts.Know<TownHallUpgradeInfoPanel>();

    scene.Bind<HubDoors>();
    scene.Bind<HubCurrencyContainerController>().As<ICurrencyContainerController>();
    scene.Bind<HubBuildingWindow::Services>();
    scene.Bind<HubMineWindow::Services>();
    BindWindow<HubWindow>(scene, FullScreen());
    BindWindow<HubTownHallWindow>(scene, FullScreen());
    BindWindow<HubCrystalMineWindow>(scene, FullScreen());
    BindWindow<HubElixirMineWindow>(scene, FullScreen());
    BindWindow<HubMarketWindow>(scene, FullScreen());
}

}  // namespace

void InstallHub(Container& scene) {
    scene.Bind<HubConfigProvider>();
    scene.Bind<HubBuildingService>();
    scene.Bind<HubBuildingUpgradeService>().As<IHubService>();
    scene.Bind<HubMineGeneratorService>().As<IHubService>();
    scene.Bind<HubMarket>();

    scene.Bind<HubFeature>();
    scene.Bind<HubFeatureActivator>();
    AddStep(scene, Phase::Initialize, "HubFeature", Make<HubFeatureActivator>);
    InstallHubWindows(scene);
}

}  // namespace mapwright
