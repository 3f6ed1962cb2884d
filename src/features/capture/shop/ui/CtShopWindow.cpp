#include "features/capture/shop/ui/CtShopWindow.h"

#include "engine/device/Haptics.h"
#include "features/capture/CaptureAnalyticsNames.h"
#include "features/capture/shop/CtFreePacks.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/core/texts/LowerCase.h"
#include "services/wrapper/IAnalyticsService.h"
#include "shell/ui/WindowKit.h"
#include "world/economy/AdsService.h"
#include "world/economy/EconomyAnalyticsNames.h"
#include "world/economy/GameplaySignals.h"

namespace mapwright {

namespace Placements = CtConstants::AnalyticsPlacements;

void CtShopWindow::OnShow() {
    ShopWindow::OnShow();
    shown.Add(services.signals.Get<CtAnyUpdateShopSignal>().Connect([this] { redraw.Mark(); }));
}

void CtShopWindow::Redraw() {
    ShopWindow::Redraw();
    if (freePacks_.Left() > 0) services.analytics.TrackRewardedOffer(Constants::AdsPlacements::CT_SHOP_TOKENS);
}

// While an ad is running, claiming another pack for an ad does nothing: the ads service would refuse it.
Flow<bool> CtShopWindow::Prepare(const ShopOnClickInfo& click) {
    if (!freePacks_.IsFreePack(click.offer->Id())) co_return true;
    const auto claim = freePacks_.BeginClaim();
    if (claim != CtFreePacks::Claim::Ad) co_return claim == CtFreePacks::Claim::Free;
    if (ads_.IsRewardedShown()) co_return false;
    const auto at = click.hintPosition;
    const bool isWatched = co_await ads_.ShowRewarded(Placements::EventAd(Constants::AdsPlacements::CT_SHOP_TOKENS));
    if (!isWatched) {
        services.haptics.Play(HapticPreset::SoftImpact);
        services.hints.Show(ads_.WhyNoReward(), at);
    }
    co_return isWatched;
}

std::string CtShopWindow::Placement() const { return ToLowerCase(Placements::EventPlacement(Row().id)); }

}  // namespace mapwright
