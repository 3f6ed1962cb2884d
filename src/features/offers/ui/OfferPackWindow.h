#pragma once
#include "features/offers/controller/OfferController.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/Window.h"

namespace mapwright {

class BuildingSettingProvider;
class HintPopupService;
class IAnalyticsService;
class Navigator;
class OfferCard;
class OfferPurchaseService;

// Presents one offer and lets the player take it. It closes when that offer ends.
class OfferPackWindow : public Window, public IOfferPackWindow {
public:
    OfferPackWindow(Node& view, OfferController& offers, OfferPurchaseService& purchases, const OfferServices& services,
                    const BuildingSettingProvider& buildings, IAnalyticsService& analytics, Navigator& navigator,
                    HintPopupService& hints, RuntimeVariables& runtime, Signals& signals);

    void SetData(const OfferPackData& data) override { data_ = data; }
    static OfferPackData Sample() { return {"mapwright_offer_rare_universal_saw", "MainWindow", true}; }

    const std::string& OfferId() const { return data_.offerId; }

private:
    void OnShow() override;

    OfferCard& Card();
    void FillInformation();
    void ShowPreviews();
    Flow<> ShowInfo();
    Flow<> Buy();

    OfferController& offers_;
    OfferPurchaseService& purchases_;
    const OfferServices& services_;
    const BuildingSettingProvider& buildings_;
    IAnalyticsService& analytics_;
    Navigator& navigator_;
    HintPopupService& hints_;
    RuntimeVariables& runtime_;
    Signals& signals_;
    OfferPackData data_;
    SharedOffer offer_;
    bool isBuying_ = false;
};

}  // namespace mapwright
