#pragma once
#include "services/core/resources/RewardData.h"

namespace mapwright {

class GameStateDataLayer;
class GlobalInventoryStorage;
class Offer;
class WalletService;
struct PurchasingManager;

// Gives the player what an offer shows.
class PurchaseOfferReceiver {
public:
    PurchaseOfferReceiver(WalletService& wallet, GlobalInventoryStorage& cards, GameStateDataLayer& gameState,
                          PurchasingManager& purchases);

    // Returns what the reward window has to list.
    std::vector<RewardData> Grant(const Offer& offer);

private:
    WalletService& wallet_;
    GlobalInventoryStorage& cards_;
    GameStateDataLayer& gameState_;
    PurchasingManager& purchases_;
};

}  // namespace mapwright
