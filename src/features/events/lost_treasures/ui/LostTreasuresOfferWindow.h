#pragma once
#include "features/events/lost_treasures/LostTreasuresOfferController.h"
#include "shell/ui/Window.h"

namespace mapwright {

class HintPopupService;
class IAnalyticsService;
class InGameInAppInfoProvider;
class OfferPurchaseService;
struct VisualOfferSettings;

// Presents one of the event's packs: `navigator.Show<LostTreasuresOfferWindow>(offer.offerInfo.offerId)`.
class LostTreasuresOfferWindow : public Window {
public:
    struct Services {
        LostTreasuresOfferController& offers;
        OfferPurchaseService& purchases;
        RewardService& rewards;
        const VisualOfferSettings& visuals;
        const InGameInAppInfoProvider& products;
        IAnalyticsService& analytics;
        HintPopupService& hints;
    };
    LostTreasuresOfferWindow(Node& view, const Services& services);

    void SetData(std::string offerId) { offerId_ = std::move(offerId); }
    static std::string Sample() { return "mapwright_offer_lt_start"; }

private:
    void OnShow() override;
    void OnFocus() override;
    void FillInformation(const LostTreasuresOfferInfo& offer);
    void Hide();
    Flow<> Appear();
    Flow<> RaiseSale();
    Flow<> Buy();

    const Services services_;
    const Place price_, sale_;  // as the layout has them
    std::string offerId_;
};

}  // namespace mapwright
