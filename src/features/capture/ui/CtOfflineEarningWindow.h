#pragma once
#include "features/level_features/offline_income/OfflineIncomeInfoProvider.h"
#include "features/level_features/offline_income/ui/BaseOfflineEarningWindow.h"

namespace mapwright {

// Shows the event's coins and stars that were earned while the player was away from its map.
class CtOfflineEarningWindow : public BaseOfflineEarningWindow {
public:
    CtOfflineEarningWindow(Node& view, OfflineEarningServices& services, const OfflineIncomeInfoProvider& mainIncome)
        : BaseOfflineEarningWindow(view, services), mainIncome_(mainIncome) {}

private:
    float RewardedOfflineMultiplier() const override { return mainIncome_.config.offlineRewardMultiplier; }

    const OfflineIncomeInfoProvider& mainIncome_;
};

}  // namespace mapwright
