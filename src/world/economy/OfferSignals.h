#pragma once
#include <string>

namespace mapwright {

// The player has taken an offer, whichever feature owns it. It is paid, granted, counted and stopped by now; what a
// listener changes in its own record is committed together with the purchase.
struct OfferPurchaseSuccessSignal {
    std::string offerId;
    bool isStorePurchase = false;  // only these count in GameStateData::totalPurchaseMade
};

// An offer has ended: by its clock, by a purchase, or to make room for another.
struct StopOfferSignal {
    std::string offerId;
};

}  // namespace mapwright
