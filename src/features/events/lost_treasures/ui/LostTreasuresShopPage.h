#pragma once
#include "engine/nodes/Node.h"
#include "features/events/lost_treasures/LostTreasuresOfferController.h"

namespace mapwright {

class HintPopupService;
class IAnalyticsService;
class InGameInAppInfoProvider;
class OfferPurchaseService;
class RewardedAds;
struct OfferPriceData;
struct VisualOfferSettings;

// The page with the event's offers, one card for each.
class LostTreasuresShopPage : public Component {
public:
    struct Services {
        LostTreasuresOfferController& offers;
        OfferPurchaseService& purchases;
        RewardService& rewards;
        const VisualOfferSettings& visuals;
        const InGameInAppInfoProvider& products;
        RewardedAds& ads;
        IAnalyticsService& analytics;
        HintPopupService& hints;
        Haptics& haptics;
        LtRuntimeVariables& variables;
    };

    LostTreasuresShopPage(Node& owner, const Services& services) : Component(owner), services_(services) {}
    void Fields(RecordFields&) {}

    void OnActivated() override;

private:
    void UpdateView();
    void ShowOffer(Node& cell, const LostTreasuresOfferInfo& offer);
    OfferPriceData PriceOf(const LostTreasuresOfferInfo& offer) const;
    Flow<> Buy(std::string offerId, Vec2 button);

    const Services services_;
};

}  // namespace mapwright
