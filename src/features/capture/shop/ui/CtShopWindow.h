#pragma once
#include "features/offers/shop/ui/ShopWindow.h"

namespace mapwright {

class AdsService;
class CtFreePacks;

// The shop of the territory event: tokens for the royal machine, of which a few are free each day, tickets and
// crystals.
class CtShopWindow : public ShopWindow {
public:
    CtShopWindow(Node& view, const Services& services, CtFreePacks& freePacks, AdsService& ads)
        : ShopWindow(view, services), freePacks_(freePacks), ads_(ads) {
        scrollSpeed = 2000;
    }

private:
    void OnShow() override;
    void Redraw() override;
    void ReportChests() override {}
    Flow<bool> Prepare(const ShopOnClickInfo& click) override;
    std::string Placement() const override;

    CtFreePacks& freePacks_;
    AdsService& ads_;
};

}  // namespace mapwright
