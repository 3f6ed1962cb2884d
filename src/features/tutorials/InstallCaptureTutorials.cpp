#include "features/guides/GuideInvoker.h"

namespace mapwright {

// Adds the lessons of the territory event's own scene.
void InstallCaptureTutorials(Container& scene) {
    AddGuides(scene, {
                         GUIDE(CtSoftUpgradeGuideInvoker),
                         GUIDE(RoyalMachineGuideInvoker),
                         GUIDE(CtAdvisorGuideInvoker),
                         GUIDE(CtAppointmentAdvisorGuideInvoker),
                         GUIDE(CtAdvisorBuildingAppointmentGuideInvoker),
                     });
}

}  // namespace mapwright
