#include "features/tutorials/CtAdvisorGuides.h"
#include "features/tutorials/Tutorials.h"

namespace mapwright {

// The lessons of the territory event's own scene.
void InstallCaptureTutorials(Container& scene) {
    for (auto* row : {CtSoftUpgradeGuideInvoker, RoyalMachineGuideInvoker, CtAdvisorGuideInvoker,
                      CtAppointmentAdvisorGuideInvoker, CtAdvisorBuildingAppointmentGuideInvoker})
        AddGuide(scene, row());
}

}  // namespace mapwright
