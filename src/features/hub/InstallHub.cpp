#include "engine/flow/Commands.h"
#include "engine/widgets/Layouts.h"
#include "features/hub/HubAnalyticService.h"
#include "features/hub/HubCommands.h"
#include "features/hub/advisors/ui/HubTownHallWindow.h"
#include "features/hub/ui/HubCloudAnimation.h"
#include "features/hub/ui/HubCurrencyContainerController.h"
#include "features/hub/ui/HubDoors.h"
#include "features/hub/ui/HubMarketWindow.h"
#include "features/hub/ui/HubMineWindows.h"
#include "features/hub/ui/HubNotificationService.h"
#include "features/hub/ui/HubOfferTriggerController.h"
#include "features/hub/ui/HubOfferWindows.h"
#include "features/hub/ui/HubPlants.h"
#include "features/hub/ui/HubWindow.h"
#include "features/offers/controller/OfferController.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "services/query/Query.h"
#include "shell/ui/Hud.h"
#include "shell/ui/HudNames.h"

namespace mapwright {
namespace {

void InstallTrade(Container& scene) {
    scene.Bind<HubMarket>();
    scene.Bind<HubAnalyticService>().As<IHubAnalytics>();
    AddStep(scene, Phase::Initialize, "HubAnalyticService", Make<HubAnalyticService>);
    AddStep(scene, Phase::StartLogic, anywhere, AddHubCommands);
}

// `hub_offer monk` starts an offer in place of the village's others; any part of its id is enough.
void AddOfferCommand(Commands& commands, Scope& scope, HubOfferController& offers, OfferController& ending) {
    scope.Add(commands.Add("hub_offer", "ID", [&](const std::string& part) {
        auto* chosen = From(offers.Config().Offers).FirstOrDefault([&](auto& offer) {
            return offer.offerInfo.offerId.find(part) != std::string::npos;
        });
        if (!chosen) throw Commands::Error("the village has no such offer");
        for (auto& [info, rewards] : offers.Config().Offers)
            if (offers.IsRunning(info.offerId)) ending.StopOffer(info.offerId);
        offers.TryCreateOffer(*chosen, OfferShowing::OnlyButton);
    }));
}

void InstallHubOffers(Container& scene) {
    scene.Bind<HubOfferController>().As<IHubService>();
    scene.Bind<HubOfferTriggerController>().As<IHubService>();
    AddStep(scene, Phase::StartLogic, anywhere, AddOfferCommand);
    BindWindow<HubOfferPackWindow>(scene, "HubOfferPackWindow", {.layout = "HubOfferWindow", .lazy = true});
    BindWindow<HubAdvisorOfferWindow>(scene, "HubAdvisorOfferWindow", {.layout = "HubOfferWindow", .lazy = true});
}

// The bars over a building's window show the currencies that are spent there.
WindowOptions FullScreen() {
    return {
        .lazy = true, .hidesHud = true, .bars = {ResourceKind::Crystal, ResourceKind::Hammer, ResourceKind::Potion}};
}

void InstallHubWindows(Container& scene) {
    auto& layouts = scene.Get<Layouts>();
    layouts.Register<HubBotWindowPanel>();
    layouts.Register<HubCloudAnimation>();
    layouts.Register<HubPlants>();
    layouts.Register<HubFooterInfoPanel>();
    layouts.Register<HubMainWindowMineResourceObject>();
    layouts.Register<LevelUpBlockedPanel>();
    layouts.Register<TownHallUpgradeInfoPanel>();

    scene.Bind<HubDoors>();
    scene.Bind<HubCurrencyContainerController>().As<ICurrencyContainerController>();
    scene.Bind<HubBuildingWindow::Services>();
    BindWindow<HubWindow>(scene, "HubWindow", FullScreen());
    BindWindow<HubTownHallWindow, IHubTownHallWindow>(scene, "HubTownHallWindow", FullScreen());
    BindWindow<HubCrystalMineWindow>(scene, "HubCrystalMineWindow", FullScreen());
    BindWindow<HubElixirMineWindow>(scene, "HubElixirMineWindow", FullScreen());
    BindWindow<HubMarketWindow>(scene, "HubMarketWindow", FullScreen());

    scene.Bind<HubNotificationService>().As<IHubService>();
}

}  // namespace

// Installs the buildings with their upgrades and mines.
void InstallHubRules(Container& scene) {
    scene.Bind<HubConfigProvider>();
    scene.Bind<HubBuildingService>();
    scene.Bind<HubBuildingUpgradeService>().As<IHubService>();
    scene.Bind<HubMineGeneratorService>().As<IHubService>();
    scene.Bind<HubFeature>();
    scene.Bind<HubFeatureActivator>();
    AddStep(scene, Phase::Initialize, "HubFeature", Make<HubFeatureActivator>);
}

void InstallHub(Container& scene) {
    InstallHubRules(scene);
    InstallTrade(scene);
    InstallHubWindows(scene);
    InstallHubOffers(scene);
}

// Only the main map has this button. On the territory event's map, popups lead to the village.
void InstallHubButton(Container& scene) {
    AddHudRow(scene, {.layout = std::string(HudRows::HUB),
                      .side = HudSide::Bottom,
                      .order = 60,
                      .shown = [](HubFeature& hub) { return hub.IsOpen(); },
                      .badge =
                          [](HubNotificationService& news) {
                              return news.IsBuildingNotificatorVisible() || news.IsUpgradeNotificatorVisible();
                          },
                      .click = [](Navigator& navigator) { return navigator.Show<HubWindow>(); }});
}

}  // namespace mapwright
