#include "features/events/lost_treasures/LostTreasuresOfferController.h"

#include <algorithm>

#include "engine/device/Haptics.h"
#include "features/events/lost_treasures/LostTreasuresAnalyticsNames.h"
#include "features/events/lost_treasures/LostTreasuresInfo.h"
#include "features/events/lost_treasures/LostTreasuresResetService.h"
#include "features/events/lost_treasures/LtRuntimeVariables.h"
#include "features/offers/controller/OfferController.h"
#include "features/rewards/names/RewardsAnalyticsNames.h"
#include "services/wrapper/ReadTunedOrShipped.h"
#include "world/economy/AdsService.h"

namespace mapwright {
namespace {

std::string SourceOf(std::string_view offerId, std::string_view placement) {
    if (placement == Constants::AdsPlacements::LT_SHOP_REWARDED) return fmt::format("shop_{}", offerId);
    return fmt::format("{}_{}", Constants::Analytics::Events::LOST_TREASURE, placement);
}

}  // namespace

LostTreasuresOfferController::LostTreasuresOfferController(const Services& services)
    : services_(services),
      config_(ReadTunedOrShipped<LostTreasuresOfferConfig>(services.config, services.files, "lostTreasuresOfferInfo",
                                                           &LostTreasuresOfferConfig::IsUsable)) {
    for (auto& offer : config_.offers) infos_.push_back(offer.offerInfo);
}

void LostTreasuresOfferController::Begin(Scope& period) {
    isRunning_ = true;
    ending_ = period.Ended().Connect([this] { isRunning_ = false; });
    services_.repository.Register(*this, period);
    period.Add(services_.reset.OnResetClockComplete.Connect([this] { OnDayOver(); }));
}

void LostTreasuresOfferController::OnDayOver() {
    services_.info.record->offersData = {};
    services_.variables.isLostTreasuresShopMarkerSeen = false;
    OffersChanged.Raise();
}

int LostTreasuresOfferController::NotificationsCount(LostTreasuresPage page) const {
    const bool isMarked = IsFreeDailyOfferAvailable() && !services_.variables.isLostTreasuresShopMarkerSeen;
    return page == LostTreasuresPage::Shop && isMarked ? 1 : 0;
}

const LostTreasuresOfferInfo* LostTreasuresOfferController::TryGetOffer(std::string_view offerId) const {
    const auto found = std::ranges::find(config_.offers, offerId, [](auto& offer) { return offer.offerInfo.offerId; });
    return found == config_.offers.end() ? nullptr : &*found;
}

const LostTreasuresOfferInfo* LostTreasuresOfferController::DailyOffer() const {
    const auto found = std::ranges::find_if(config_.offers, &LostTreasuresOfferInfo::IsDailyOffer);
    return found == config_.offers.end() ? nullptr : &*found;
}

int LostTreasuresOfferController::GetCurrentStage(const LostTreasuresOfferInfo& offer) const {
    auto& purchased = services_.info.record->offersData.purchasedOffers;
    const auto found = purchased.find(offer.offerInfo.offerId);
    return found == purchased.end() ? 0 : std::clamp(found->second, 0, offer.OfferDailyPurchaseLimit());
}

bool LostTreasuresOfferController::IsDailyLimitReached(const LostTreasuresOfferInfo& offer) const {
    return GetCurrentStage(offer) >= offer.OfferDailyPurchaseLimit();
}

const LostTreasuresOfferReward& LostTreasuresOfferController::ShownReward(const LostTreasuresOfferInfo& offer) const {
    return offer.offerRewards[std::min(GetCurrentStage(offer), offer.OfferDailyPurchaseLimit() - 1)];
}

bool LostTreasuresOfferController::CanPurchaseOffer(const LostTreasuresOfferInfo& offer) const {
    return isRunning_ && !IsDailyLimitReached(offer);
}

bool LostTreasuresOfferController::MayOpenByItself(const LostTreasuresOfferInfo& offer) const {
    return CanPurchaseOffer(offer) && services_.offers.MayOpenByItself(offer.offerInfo);
}

bool LostTreasuresOfferController::IsFreeDailyOfferAvailable() const {
    auto* daily = DailyOffer();
    return daily && CanPurchaseOffer(*daily);
}

std::int64_t LostTreasuresOfferController::ResetTime() const { return services_.reset.ResetTime(); }

Flow<Refusal> LostTreasuresOfferController::Pay(const OfferInfo& offer, std::string placement) {
    auto& own = *TryGetOffer(offer.offerId);
    if (!CanPurchaseOffer(own)) co_return Refusal::NotAvailable;
    paidStage_ = GetCurrentStage(own);
    if (!own.IsDailyOffer()) co_return co_await services_.offers.Pay(offer, placement);
    const bool isPaid = !ShownReward(own).isReward || co_await services_.ads.ShowRewarded(placement);
    if (isPaid && CanPurchaseOffer(own)) co_return Refusal::None;  // the event may have ended during the ad
    services_.haptics.Play(HapticPreset::SoftImpact);
    co_return services_.ads.WhyNoReward();
}

TakenOffer LostTreasuresOfferController::Take(const OfferInfo& offer, std::string_view placement) {
    auto& own = *TryGetOffer(offer.offerId);
    const auto rewards = own.offerRewards[paidStage_].AllRewards();
    // If a new day has begun during the ad, the gift of that day is still available.
    if (GetCurrentStage(own) == paidStage_)
        services_.info.record->offersData.purchasedOffers[offer.offerId] = paidStage_ + 1;
    auto granted = services_.rewards.Grant(rewards, {.placement = SourceOf(offer.offerId, placement)});
    services_.haptics.Play(HapticPreset::Success);
    OffersChanged.Raise();
    return {.granted = std::move(granted)};
}

}  // namespace mapwright
