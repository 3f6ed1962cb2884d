// What the automatic player does with boosters and the investor. It watches no ads.
#include "debug/AutoPlayer.h"
#include "features/level_features/LevelFeaturesAnalyticsNames.h"
#include "features/level_features/boosters/BoosterFeature.h"
#include "features/level_features/investor/InvestorFeature.h"
#include "services/core/ids/ResourceIds.h"
#include "services/wrapper/KwoWrapperGameConfig.h"
#include "world/economy/WalletService.h"
#include "world/map/Map.h"

namespace mapwright {
namespace {

bool TrySpendTicket(Container& scene, std::string_view placement) {
    return scene.Get<KwoWrapperGameConfig>().isSkipTicketEnable == 1 &&
           scene.Get<WalletService>().TryWithdraw({Constants::UserResource::SKIP_TICKET, 1}, placement);
}

}  // namespace

// Spends tickets on the boosters as long as there is land to buy. They bring more for a ticket than the investor does.
bool AutoPlayer::StartBooster() {
    using namespace Constants::AdsPlacements;
    if (const auto& map = scene_.Get<Map>(); map.OpenCount() == std::ssize(map.Tiles())) return false;
    auto& boosters = scene_.Get<BoosterFeature>();
    if (!boosters.IsActiveSpeedBoost() && TrySpendTicket(scene_, DOUBLE_BOOSTER_REWARDED)) {
        boosters.ClickSpeedButton();
        Note("starts the speed booster for a ticket");
        return true;
    }
    if (boosters.IsActiveMultiplier() || !TrySpendTicket(scene_, DOUBLE_EXTRA_BOOSTER_REWARDED)) return false;
    boosters.ClickIncomeBoostButton();
    Note("starts the income booster for a ticket");
    return true;
}

bool AutoPlayer::PayInvestor() {
    auto& investor = scene_.Get<InvestorFeature>();
    auto& offer = investor.CurrentInvestorRewardData();
    if (keepsCrystals || !investor.IsActive() || offer->RewardInfo.isForAds) return false;
    if (investor.ClaimRewards(*offer).IsRefused()) return false;
    Note("takes the investor's offer for crystals");
    return true;
}

}  // namespace mapwright
