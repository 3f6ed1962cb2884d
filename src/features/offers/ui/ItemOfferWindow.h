#pragma once
#include "features/offers/controller/Offer.h"
#include "shell/ui/ShopData.h"
#include "shell/ui/Window.h"

namespace mapwright {

class HintPopupService;
class IAnalyticsService;
class InventoryFeature;
class Navigator;
class OfferController;
class OfferPurchaseService;

// Shows the offer that sells an item's cards, and the level and bonus that the item would have with them. Without such
// an offer, shows only the item's next level.
class ItemOfferWindow : public Window, public IItemOfferWindow {
public:
    ItemOfferWindow(Node& view, InventoryFeature& inventory, OfferController& offers, OfferPurchaseService& purchases,
                    Navigator& navigator, HintPopupService& hints, IAnalyticsService& analytics);

    void SetData(ResourceId item) override { key_ = item; }
    static ResourceId Sample();

private:
    void OnCreate() override;
    void OnShow() override;

    void Setup(const InventoryItem& item);
    void CalculateBonusAndLevel(const InventoryItem& item, const Offer* offer);
    void SetOfferInfo(const Offer& offer);
    Flow<> ClickBuy(std::string offerId);

    InventoryFeature& inventory_;
    OfferController& offers_;
    OfferPurchaseService& purchases_;
    Navigator& navigator_;
    HintPopupService& hints_;
    IAnalyticsService& analytics_;
    ResourceId key_;
};

}  // namespace mapwright
