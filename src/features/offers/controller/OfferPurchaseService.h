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
    std::string_view hintKey;  // why not, for the HintPopupService
    GrantedRewards granted;    // what its seller is to show, if no reward window lists it
};

// The one way to take an offer, whoever owns it: pay, grant, mark as bought, stop the offer, tell the features
// with OfferPurchaseSuccessSignal, commit all of that in one cut, and open the reward window.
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

    // Gives nothing for an offer that nobody sells, and while another purchase is under way. One that has begun is
    // carried through even if its caller ends.
    Flow<std::optional<OfferPurchaseInfo>> TryBuyOffer(std::string offerId, std::string placement);

    // Called as a purchase begins; its result lives until that is over. The interface covers the screen with it.
    std::function<LambdaDisposable()> cover;

private:
    Flow<> Buy(IOfferProvider& provider, OfferInfo offer, std::string placement,
               std::shared_ptr<OfferPurchaseInfo> result);

    const Services services_;
    bool isBusy_ = false;
};

}  // namespace mapwright
