#pragma once
#include "engine/base/LambdaDisposable.h"
#include "engine/flow/Signals.h"
#include "features/offers/controller/OfferRepository.h"

namespace mapwright {

class GameStateDataLayer;
class OfferController;
class RewardService;
class SaveService;

struct OfferPurchaseInfo {
    std::string offerId;
    bool isBought = false;
    std::string_view hintKey;  // the reason if it isn't bought, for the HintPopupService
    GrantedRewards granted;    // what the caller has to show, if no reward window lists it
};

// The only way to take an offer, whichever feature owns it: pays for it, grants it, marks it as bought, stops it,
// raises OfferPurchaseSuccessSignal, commits all of that together, and opens the reward window.
//
//     const auto purchase = co_await purchases.TryBuyOffer(offer.Id(), placement);
//     if (purchase && !purchase->isBought) hints.Show(purchase->hintKey, button);
class OfferPurchaseService {
public:
    struct Services {
        OfferRepository& repository;
        OfferController& controller;
        GameStateDataLayer& gameState;
        SaveService& saves;
        Signals& signals;
        RewardService& rewards;
        Scope& scene;
    };
    explicit OfferPurchaseService(const Services& services) : services_(services) {}

    // Returns nothing for an offer that nobody sells, and while another purchase is in progress. A purchase that has
    // begun is completed even if its caller ends.
    Flow<std::optional<OfferPurchaseInfo>> TryBuyOffer(std::string offerId, std::string placement);

    // Called when a purchase begins, to cover the screen. The returned object lives until the purchase is over.
    std::function<LambdaDisposable()> cover;

private:
    Flow<> Buy(IOfferProvider& provider, OfferInfo offer, std::string placement,
               std::shared_ptr<OfferPurchaseInfo> result);

    const Services services_;
    bool isBusy_ = false;
};

}  // namespace mapwright
