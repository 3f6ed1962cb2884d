#pragma once
#include "features/offers/controller/OfferController.h"
#include "shell/ui/FeedbackService.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/Window.h"

namespace mapwright {

class HintPopupService;
class IAnalyticsService;
class Navigator;
class OfferPurchaseService;
class RuntimeFeaturesComposer;

// The offer that ends banners and interstitials for good. Its parts appear one after the other, the close button last.
class NoAdsWindow : public Window, public INoAdsWindow, public IDisableBuildingSound {
public:
    struct Services {
        OfferController& offers;
        const OfferSettingsProvider& catalogue;
        OfferPurchaseService& purchases;
        const RuntimeFeaturesComposer& features;
        IAnalyticsService& analytics;
        Navigator& navigator;
        HintPopupService& hints;
    };
    NoAdsWindow(Node& view, const Services& services);

private:
    void OnCreate() override;
    void OnShow() override;

    void ShowRewards();
    Flow<> UpdateTextSize();
    Flow<> Buy();

    void InitStartParameters();
    Flow<> ShowAnimations();
    Flow<> ShowTitle();
    Flow<> ShowBox();
    Flow<> ShowDescription();
    Flow<> ShowPrice();
    Flow<> ShowCancel();

    const Services services_;
    SharedOffer offer_;
    Node &bonus_, &sale_, &price_;
    const Place bonusPlace_, salePlace_, pricePlace_;  // as the layout has them
    std::vector<Node*> lines_;
};

}  // namespace mapwright
