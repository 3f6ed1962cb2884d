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
    LostTreasuresOfferWindow(Node& view, LostTreasuresOfferController& offers, OfferPurchaseService& purchases,
                             RewardService& rewards, const VisualOfferSettings& visuals,
                             const InGameInAppInfoProvider& products, IAnalyticsService& analytics,
                             HintPopupService& hints);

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

    LostTreasuresOfferController& offers_;
    OfferPurchaseService& purchases_;
    RewardService& rewards_;
    const VisualOfferSettings& visuals_;
    const InGameInAppInfoProvider& products_;
    IAnalyticsService& analytics_;
    HintPopupService& hints_;
    const Place price_, sale_;  // as the layout has them
    std::string offerId_;
};

}  // namespace mapwright
