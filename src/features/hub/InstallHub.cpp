#include "features/hub/HubBuildingService.h"
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

// The village and its buildings. InstallAdvisors adds those who work there.
void InstallHub(Container& scene) {
    scene.Bind<HubConfigProvider>();
    scene.Bind<HubBuildingService>();
}

}  // namespace mapwright
