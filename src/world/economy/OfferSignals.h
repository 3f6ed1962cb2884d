#pragma once
#include <string>

namespace mapwright {

// The player has taken an offer of any feature. By now it is paid, granted, counted and stopped. Changes that listeners
// make to their own records are committed together with the purchase.
struct OfferPurchaseSuccessSignal {
    std::string offerId;
    bool isStorePurchase = false;  // only these count in GameStateData::totalPurchaseMade
};

// An offer has ended: its time ran out, it was bought, or it is of no use any more.
struct StopOfferSignal {
    std::string offerId;
};

}  // namespace mapwright
