#include "features/offers/controller/OfferPurchaseService.h"

#include "engine/base/Log.h"
#include "features/offers/OffersAnalyticsNames.h"
#include "features/offers/controller/OfferController.h"
#include "features/rewards/RewardService.h"
#include "services/persistence/GameStateDataLayer.h"
#include "services/persistence/SaveService.h"

namespace mapwright {

Flow<std::optional<OfferPurchaseInfo>> OfferPurchaseService::TryBuyOffer(std::string offerId, std::string placement) {
    if (isBusy_) co_return std::nullopt;
    auto* provider = services_.repository.TryGetProviderFromOfferId(offerId);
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
    const auto buying = services_.scene.Start(Buy(*provider, offer, placement, result));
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
    if (isStorePurchase) ++services_.gameState->totalPurchaseMade;
    services_.controller.StopOffer(offer.offerId);
    services_.signals.Get<OfferPurchaseSuccessSignal>().Raise({offer.offerId, isStorePurchase});
    services_.saves.Commit();
    if (!taken.listed.empty())
        services_.rewards.ShowSum(
            {std::move(taken.listed), std::string(Constants::Analytics::Offers::REWARD_PLACEMENT)});
}

}  // namespace mapwright
