#pragma once
#include "engine/flow/Scope.h"
#include "services/wrapper/IAnalyticsService.h"

namespace mapwright {

class AnalyticsManager;
class Signals;
struct AccrueCurrencySignal;
struct WithdrawCurrencySignal;

// Passes the changes that the wallet announces, on either map, to the analytics responsible for the currency. Some
// currencies aren't reported.
class ResourceAnalyticsService {
public:
    ResourceAnalyticsService(Signals& signals, AnalyticsManager& manager, IAnalyticsService& map, IHubAnalytics* hub,
                             ILostTreasuresAnalytics* lostTreasures, ICtAnalytics* capture);

private:
    void ProcessAccrueCurrency(const AccrueCurrencySignal& signal);
    void ProcessWithdrawCurrency(const WithdrawCurrencySignal& signal);

    AnalyticsManager& manager_;
    IAnalyticsService& map_;
    IHubAnalytics* hub_;
    ILostTreasuresAnalytics* lostTreasures_;
    ICtAnalytics* capture_;
    Scope listeners_;
};

}  // namespace mapwright
