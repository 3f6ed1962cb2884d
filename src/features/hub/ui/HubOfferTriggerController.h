#pragma once
#include "features/hub/ui/HubOfferController.h"

namespace mapwright {

class InventoryItem;
class WalletService;
class Window;

// Watches what the player does with advisors and summoning crystals, and offers more of these when they leave the
// village or their collection. It ignores what they do during the pause between offers.
class HubOfferTriggerController : public IHubService {
public:
    HubOfferTriggerController(HubOfferController& hubOffers, OfferController& offers, HubAdvisorFeature& advisors,
                              WalletService& wallet, Navigator& navigator, Signals& signals)
        : hubOffers_(hubOffers),
          offers_(offers),
          advisors_(advisors),
          wallet_(wallet),
          navigator_(navigator),
          signals_(signals) {}

    void Open(Scope& open) override;

private:
    void OnAdvisorUpgrade(const InventoryItem& advisor);
    void OnAdvisorAppointed(const InventoryItem& advisor);
    void OnWindowClosed(const Window& window);
    void TryShowOffer();
    void SetCurrentAdvisorOfferItem(const InventoryItem* advisor);

    HubOfferController& hubOffers_;
    OfferController& offers_;
    HubAdvisorFeature& advisors_;
    WalletService& wallet_;
    Navigator& navigator_;
    Signals& signals_;
    bool isAdvisorSummoned_ = false;
    const InventoryItem* currentAdvisorOfferItem_ = nullptr;
};

}  // namespace mapwright
