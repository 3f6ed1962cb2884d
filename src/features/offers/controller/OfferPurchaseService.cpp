#include "features/offers/controller/OfferPurchaseService.h"

#include "engine/base/Log.h"
#include "features/offers/OffersAnalyticsNames.h"
#include "features/offers/controller/OfferController.h"
#include "features/rewards/RewardService.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/SaveService.h"

namespace mapwright {

OfferPurchaseService::OfferPurchaseService(OfferRepository& repository, OfferController& controller,
                                           GameStateDataLayer& gameState, SaveService& saves, Signals& signals,
                                           RewardService& rewards, Scope& scene)
    : repository_(repository),
      controller_(controller),
      gameState_(gameState),
      saves_(saves),
      signals_(signals),
      rewards_(rewards),
      scene_(scene) {}

Flow<std::optional<OfferPurchaseInfo>> OfferPurchaseService::TryBuyOffer(std::string offerId, std::string placement) {
    if (isBusy_) co_return std::nullopt;
    auto* provider = repository_.TryGetProviderFromOfferId(offerId);
    if (!provider) {
        Log::Error("OfferPurchaseService", "Offer not found: {}", offerId);
        co_return std::nullopt;
    }
    auto& offer = *provider->TryGetOfferInfo(offerId);
    if (offer.offerBuyType == OfferBuyType::None) {
        Log::Error("OfferPurchaseService", "Invalid offer");
        co_return std::nullopt;
    }
    const auto result = std::make_shared<OfferPurchaseInfo>(offerId);
    const auto buying = scene_.Start(Buy(*provider, offer, placement, result));
    co_await buying;
    co_return *result;
}

Flow<> OfferPurchaseService::Buy(IOfferProvider& provider, OfferInfo offer, std::string placement,
                                 std::shared_ptr<OfferPurchaseInfo> result) {
    isBusy_ = true;
    const LambdaDisposable done([this] { isBusy_ = false; });
    const auto covered = cover ? cover() : LambdaDisposable();
    if (const auto refusal = co_await provider.Pay(offer, placement); refusal.IsRefused()) {
        result->hintKey = refusal.reason;
        co_return;
    }
    auto taken = provider.Take(offer, placement);
    result->isBought = true;
    result->granted = std::move(taken.granted);
    const bool isStorePurchase = offer.offerBuyType == OfferBuyType::InStore;
    if (isStorePurchase) ++gameState_->totalPurchaseMade;
    controller_.StopOffer(offer.offerId);
    signals_.Get<OfferPurchaseSuccessSignal>().Raise({offer.offerId, isStorePurchase});
    saves_.Commit();
    if (!taken.listed.empty())
        rewards_.ShowSum({std::move(taken.listed), std::string(Constants::Analytics::Offers::REWARD_PLACEMENT)});
}

}  // namespace mapwright
