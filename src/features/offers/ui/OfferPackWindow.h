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
    struct Services {
        OfferController& offers;
        OfferPurchaseService& purchases;
        const InventoryRepository& inventory;
        const ResourceSettingsProvider& resources;
        const BuildingSettingProvider& buildings;
        IAnalyticsService& analytics;
        Navigator& navigator;
        HintPopupService& hints;
        RuntimeVariables& runtime;
        Signals& signals;
    };
    OfferPackWindow(Node& view, const Services& services) : Window(view), services_(services) {}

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

    const Services services_;
    OfferPackData data_;
    SharedOffer offer_;
    bool isBuying_ = false;
};

}  // namespace mapwright
