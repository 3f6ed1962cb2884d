#include "features/level_features/InstallLevelFeatures.h"

#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

// Each feature has a folder and install functions of its own, one a line here.
void InstallLevelFeatureRules(Container& scene) {
    FEATURE(InstallBoosterRules)(scene);
    FEATURE(InstallInvestorRules)(scene);
}

void InstallLevelFeatures(Container& scene) { InstallLevelFeatureRules(scene); }

}  // namespace mapwright
