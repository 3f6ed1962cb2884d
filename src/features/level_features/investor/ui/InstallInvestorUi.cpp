#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "features/level_features/investor/ui/InvestorButton.h"
#include "features/level_features/investor/ui/InvestorWindow.h"
#include "features/rewards/inventory/InventoryRepository.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/overlays/PopupsController.h"
#include "shell/ui/FlyResourceController.h"
#include "shell/ui/HintPopupService.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/RewardedAds.h"
#include "shell/ui/WindowKit.h"

namespace mapwright {
namespace {

// What a tap on the investor's button does.
struct InvestorTap {
    InvestorFeature& investor;
    PopupsController& popups;
    Navigator& navigator;
    RewardedAds& ads;
    FlyResourceController& flights;
    HintPopupService& hints;

    Flow<> OpenOffer() {
        popups.CloseAll();
        return navigator.Show<InvestorWindow>(*investor.CurrentInvestorRewardData());
    }

    // Takes the offer that was tapped, even if the investor leaves during the ad.
    Flow<> TakeOffer(Node& button) {
        const InvestorRewardData offer = *investor.CurrentInvestorRewardData();
        if (const auto refusal = investor.Check(offer); refusal.IsRefused())
            co_return hints.Show(refusal.reason, button);
        if (!co_await ads.Show(investor.Rules().adPlacement, button) || investor.ClaimRewards(offer).IsRefused())
            co_return;
        for (auto& reward : offer.ActiveRewardsWithBonus) flights.FlyFrom(button.StagePoint(), reward.currency);
    }
};

void AddButton(Container& scene, Hud& hud) {
    // The row stays until its button has shrunk away.
    auto button = std::make_shared<InvestorButton*>();
    const HudRow row{.layout = std::string(HudRows::INVESTOR),
                     .side = HudSide::Left,
                     .order = 90,
                     .shown = [button](Hud&) { return (*button)->IsShown(); },
                     .click =
                         [button](InvestorTap& tap) {
                             const bool isTakenAtOnce = tap.investor.Rules().isTakenAtOnce;
                             return isTakenAtOnce ? tap.TakeOffer((*button)->node) : tap.OpenOffer();
                         }};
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

// Installs all that a map needs if its investor has no window (`isTakenAtOnce`).
void InstallInvestorButton(Container& scene) {
    scene.Get<Layouts>().Register<InvestorButton>();
    scene.Bind<InvestorTap>();
    AddStep(scene, Phase::StartLogic, anywhere, [&scene](Hud& hud) { AddButton(scene, hud); });
    AddStep(scene, Phase::StartLogic, anywhere, TrackOffers);
}

void InstallInvestorUi(Container& scene) {
    InstallInvestorButton(scene);
    BindWindow<InvestorWindow>(scene, "InvestorWindow");
}

}  // namespace mapwright
