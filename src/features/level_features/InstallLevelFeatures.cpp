#include "features/level_features/InstallLevelFeatures.h"

#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

// Each feature has its own folder and install functions, listed here one per line.
void InstallLevelFeatureRules(Container& scene) {
    FEATURE(InstallSoftUpgradeRules)(scene);
    FEATURE(InstallMapCoinRules)(scene);
    FEATURE(InstallMapChestRules)(scene);
    FEATURE(InstallBoosterRules)(scene);
    FEATURE(InstallInvestorRules)(scene);
    FEATURE(InstallLevelFeatureGoalRules)(scene);
}

void InstallLevelFeatures(Container& scene) {
    InstallLevelFeatureRules(scene);
    FEATURE(InstallSoftUpgradeUi)(scene);
    FEATURE(InstallMapCoinUi)(scene);
    FEATURE(InstallMapChestUi)(scene);
    FEATURE(InstallBoosterUi)(scene);
    FEATURE(InstallInvestorUi)(scene);
    FEATURE(InstallOfflineIncome)(scene);
    FEATURE(InstallOverload)(scene);
    FEATURE(InstallLevelFeatureGoalUi)(scene);
}

}  // namespace mapwright
