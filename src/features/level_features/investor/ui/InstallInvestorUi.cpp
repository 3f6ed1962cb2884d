#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "features/level_features/investor/ui/InvestorButton.h"
#include "features/level_features/investor/ui/InvestorWindow.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/RewardedAds.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

Flow<> OpenOffer(InvestorFeature& investor, PopupsController& popups, Navigator& navigator) {
    popups.CloseAll();
    return navigator.Show<InvestorWindow>(*investor.CurrentInvestorRewardData());
}

void AddButton(Container& scene, Hud& hud) {
    // The row stays until its button has shrunk away.
    auto button = std::make_shared<InvestorButton*>();
    const HudRow row{.layout = std::string(HudRows::INVESTOR),
                     .side = HudSide::Left,
                     .order = 90,
                     .shown = [button](Hud&) { return (*button)->IsShown(); },
                     .click = OpenOffer};
    *button = &hud.Add(row, scene).Get<InvestorButton>();
    (*button)->Initialize();
}

void TrackOffers(InvestorFeature& investor, RewardedAds& ads, Scope& scope) {
    scope.Add(investor.ActiveChanged.Connect([&] {
        if (investor.IsActive() && investor.CurrentInvestorRewardData()->RewardInfo.isForAds)
            ads.TrackOffer(Constants::AdsPlacements::INVESTOR_REWARDED);
    }));
}

}  // namespace

void InstallInvestorUi(Container& scene) {
    using enum ResourceKind;
    scene.Get<Layouts>().Know<InvestorButton>();
    BindWindow<InvestorWindow>(scene, {.bars = {Coin, Crystal, Star}});
    AddStep(scene, Phase::StartLogic, anywhere, [&scene](Hud& hud) { AddButton(scene, hud); });
    AddStep(scene, Phase::StartLogic, anywhere, TrackOffers);
}

}  // namespace mapwright
