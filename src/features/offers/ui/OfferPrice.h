#pragma once
#include "engine/nodes/Node.h"
#include "features/offers/catalogue/InGameInAppInfoProvider.h"

namespace mapwright {

class WalletService;

// "OfferPrice" is a component of every button that sells an offer. The button shows the price with its currency's icon,
// or the text of an offer without a price, and is grey while the player can't pay.
class OfferPrice : public Component {
public:
    OfferPrice(Node& owner, const WalletService& wallet) : Component(owner), wallet_(wallet) {}
    void Fields(RecordFields&) {}

    void Show(const OfferPriceData& price);
    void GreyWhileUnpayable(const PriceAward& price);  // the caller draws the rest of the button

private:
    const WalletService& wallet_;
    Scope following_;
};

}  // namespace mapwright
