#pragma once
#include "features/offers/controller/OfferController.h"
#include "shell/ui/Window.h"

namespace mapwright {

struct InventorySettings;

struct OfferInfoViewData {
    SharedOffer offer;
};

// Lists what an offer contains, and the bonuses that its cards would give their items. It sells nothing, and closes
// when any offer ends.
class OfferInfoWindow : public Window {
public:
    OfferInfoWindow(Node& view, OfferController& offers, const OfferServices& services,
                    const InventorySettings& inventorySettings, Signals& signals);

    void SetData(OfferInfoViewData data) { offer_ = std::move(data.offer); }
    void SetData(std::string_view offerId) { offer_ = offers_.GetOrCreateOffer(offerId); }
    static std::string_view Sample() { return "mapwright_offer_legendary_cap"; }

private:
    void OnCreate() override;
    void OnShow() override;

    void ShowRows();
    void ShowCardRow(Node& row, const OfferRewardElement& element);

    OfferController& offers_;
    const OfferServices& services_;
    const InventorySettings& inventorySettings_;
    Signals& signals_;
    SharedOffer offer_;
};

}  // namespace mapwright
