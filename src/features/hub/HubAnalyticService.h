#pragma once
#include "features/hub/HubBuildingUpgradeService.h"
#include "features/hub/HubMarket.h"
#include "services/wrapper/IAnalyticsService.h"

namespace mapwright {

class AnalyticsManager;
class GlobalInventoryStorage;
class InventoryItem;

// Reports what happens in the village: its currencies, advisors, upgrades and purchases. It works from the scene's
// start, since advisors and currencies may come before the village is open.
class HubAnalyticService : public IHubAnalytics {
public:
    HubAnalyticService(AnalyticsManager& analytics, GlobalInventoryStorage& cards, InventoryRepository& inventory,
                       HubBuildingUpgradeService& upgrades, Signals& signals);

    void TrackHubCurrencyIncome(ResourceId currency, Amount amount, Amount before, std::string_view source) override;
    void TrackCurrencyOutcome(ResourceId currency, Amount amount, Amount before, std::string_view tag) override;

private:
    void TrackCards(const InventoryItem& advisor, Amount change, std::string_view placement);
    void TrackAdvisorUpgrade(const InventoryItem& advisor);
    void TrackBuildingUpgrade(const HubBuilding& building);
    void TrackMarketPurchase(const HubMarketPurchaseSignal& purchase);

    AnalyticsManager& analytics_;
    Scope listeners_;
};

}  // namespace mapwright
