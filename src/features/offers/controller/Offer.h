#pragma once
#include "engine/math/Geometry.h"
#include "features/offers/catalogue/InGameInAppInfoProvider.h"
#include "features/offers/catalogue/VisualOfferSettings.h"
#include "features/offers/controller/OfferReward.h"
#include "features/offers/controller/OfferServices.h"
#include "services/core/resources/RewardData.h"
#include "services/persistence/AlarmOfflineClockManager.h"

namespace mapwright {

// A configured offer as this player sees it now. Its amounts follow the player's income and items for as long as it
// lives. Only the OfferController makes these, from the catalogue.
class Offer {
public:
    // `info` must outlive this.
    Offer(const OfferInfo& info, const OfferServices& services);
    Offer(const Offer&) = delete;
    Offer& operator=(const Offer&) = delete;

    const OfferInfo& info;
    const OfferVisual* const visual;        // nullptr for an offer without looks
    AlarmOfflineClockManager::Clock clock;  // none if the offer hasn't started or has no duration

    const std::string& Id() const { return info.offerId; }
    const ShopOfferCellSettings* ShopLook() const;   // nullptr if it has no place in the shop
    const ShopOfferCellSettings* PopupLook() const;  // nullptr if it has no window
    bool ShowsTimer() const { return clock && RulesOf(info.offerType).isTimed; }
    OfferPriceData PriceData() const { return services_.products.GetOfferPriceData(info); }
    // The colours of the offer's rarity; transparent for an offer without looks.
    Color HeaderColor() const;
    Color TextColor() const;

    const std::vector<OfferRewardElement>& Rewards() const { return reward_.Elements(); }  // four at most
    std::vector<RewardData> ShownRewards() const;                                          // the same for an OfferCard
    Amount Stars() const { return reward_.Stars(); }
    // The bonus that an item would have with these cards and all stars of the offer; empty for a resource.
    std::string CalculateProfit(const OfferRewardData& cards) const;

    Event<> AmountsChanged;

private:
    void Recalculate();

    const OfferServices& services_;
    OfferReward reward_;
    Scope following_;
};

// Shared, since windows and cells may still show an offer that has ended.
using SharedOffer = std::shared_ptr<Offer>;

// Raised when the controller has started an offer, or wants a running one shown again.
struct StartOfferSignal {
    SharedOffer offer;
};

}  // namespace mapwright
