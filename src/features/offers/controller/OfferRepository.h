#pragma once
#include "engine/flow/Scope.h"
#include "features/offers/catalogue/OfferInfo.h"
#include "features/rewards/RewardService.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class AnalyticsManager;

struct TakenOffer {
    std::vector<RewardData> listed;  // for the reward window, if one is to open
    GrantedRewards granted;          // for whoever sold it and shows it himself
};

// A feature that owns offers. Only the OfferPurchaseService calls its two steps, one right after the other; it stops
// the offer, tells everybody and commits.
class IOfferProvider {
public:
    virtual ~IOfferProvider() = default;

    virtual const std::vector<OfferInfo>& Offers() const = 0;
    // Checks that the offer can be had and takes its price, which may be an ad to wait for.
    virtual Flow<Refusal> Pay(const OfferInfo& offer, std::string placement) = 0;
    // Grants the contents and marks the offer as bought.
    virtual TakenOffer Take(const OfferInfo& offer, std::string_view placement) = 0;

    const OfferInfo* TryGetOfferInfo(std::string_view offerId) const;
};

// Knows who owns which offer. Of two that list an id, the one that registered first owns it.
class OfferRepository {
public:
    explicit OfferRepository(AnalyticsManager& analytics) : analytics_(analytics) {}

    // Until the scope ends. One that is registered already stays as it is.
    void Register(IOfferProvider& provider, Scope& scope);

    // Each gives nullptr for an id that nobody owns.
    IOfferProvider* TryGetProviderFromOfferId(std::string_view offerId) const;
    const OfferInfo* TryGetOfferInfo(std::string_view offerId) const;

    // Reports the ids of all offers, once in a launch.
    void StartLogic();

private:
    struct Entry {
        IOfferProvider* provider;
        std::shared_ptr<const bool> isAlive;
    };

    AnalyticsManager& analytics_;
    std::vector<Entry> providers_;
    bool isOffersTracked_ = false;
};

}  // namespace mapwright
