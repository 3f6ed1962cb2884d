#pragma once
#include "engine/math/Geometry.h"
#include "features/offers/catalogue/InGameInAppInfoProvider.h"
#include "features/offers/catalogue/VisualOfferSettings.h"
#include "features/offers/controller/OfferReward.h"
#include "features/offers/controller/OfferServices.h"
#include "services/core/resources/RewardData.h"
#include "services/persistence/AlarmOfflineClockManager.h"

namespace mapwright {

// A configured offer as this player sees it now. Its amounts follow his income and his items for as long as it lives.
// The OfferController has those of the catalogue; a feature with offers of its own asks for the OfferServices
// and makes them.
class Offer {
public:
    // The configured offer outlives this.
    Offer(const OfferInfo& info, const OfferServices& services);
    Offer(const Offer&) = delete;
    Offer& operator=(const Offer&) = delete;

    const OfferInfo& info;
    const OfferVisual* const visual;        // nullptr for one without looks
    AlarmOfflineClockManager::Clock clock;  // none unless it was started

    const std::string& Id() const { return info.offerId; }
    const ShopOfferCellSettings* ShopLook() const;   // nullptr for one without a place in the shop
    const ShopOfferCellSettings* PopupLook() const;  // nullptr for one without a window
    bool ShowsTimer() const { return clock && RulesOf(info.offerType).isTimed; }
    OfferPriceData PriceData() const { return services_.products.GetOfferPriceData(info); }
    // By the rarity of its looks; without any they are clear.
    Color HeaderColor() const;
    Color TextColor() const;

    const std::vector<OfferRewardElement>& Rewards() const { return reward_.Elements(); }  // four at most
    std::vector<RewardData> ShownRewards() const;                                          // the same for an OfferCard
    Amount Stars() const { return reward_.Stars(); }
    // The bonus that the item of these cards would have with them and all stars of the offer; empty for a resource.
    std::string CalculateProfit(const OfferRewardData& cards) const;

    Event<> AmountsChanged;

private:
    void Recalculate();

    const OfferServices& services_;
    OfferReward reward_;
    Scope following_;
};

// Windows and cells hold on to an offer that has ended meanwhile.
using SharedOffer = std::shared_ptr<Offer>;

// The controller has started an offer, or wants a running one shown again.
struct StartOfferSignal {
    SharedOffer offer;
};

}  // namespace mapwright
