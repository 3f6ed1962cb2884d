#pragma once
#include "engine/flow/Scope.h"
#include "features/offers/catalogue/OfferInfo.h"
#include "features/rewards/RewardService.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class AnalyticsManager;

struct TakenOffer {
    std::vector<RewardData> listed;  // for the reward window, if one is to open
    GrantedRewards granted;          // for callers that show it themselves
};

// A feature that owns offers. Only the OfferPurchaseService sells them: it calls `Pay`, immediately followed by `Take`,
// then stops the offer, announces the purchase and commits.
class IOfferProvider {
public:
    virtual ~IOfferProvider() = default;

    virtual const std::vector<OfferInfo>& Offers() const = 0;
    // Checks that the offer is available and takes its price, which may mean waiting for an ad.
    virtual Flow<Refusal> Pay(const OfferInfo& offer, std::string placement) = 0;
    // Grants the contents and marks the offer as bought.
    virtual TakenOffer Take(const OfferInfo& offer, std::string_view placement) = 0;

    const OfferInfo* TryGetOfferInfo(std::string_view offerId) const;
};

// Knows which feature owns which offer. Of two features that list the same id, the one that registered first owns it.
class OfferRepository {
public:
    explicit OfferRepository(AnalyticsManager& analytics) : analytics_(analytics) {}

    // Registers the provider until the scope ends. Does nothing if it is registered already.
    void Register(IOfferProvider& provider, Scope& scope);

    // These return nullptr for an id that no feature owns.
    IOfferProvider* TryGetProviderFromOfferId(std::string_view offerId) const;
    const OfferInfo* TryGetOfferInfo(std::string_view offerId) const;

    // Reports the ids of all offers, once per launch.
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
