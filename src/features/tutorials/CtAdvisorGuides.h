#pragma once
#include "features/guides/GuideInvoker.h"

namespace mapwright {

// The lessons of the event's advisors, in its own scene.
GuideInvoker CtAdvisorGuideInvoker();
GuideInvoker CtAppointmentAdvisorGuideInvoker();
GuideInvoker CtAdvisorBuildingAppointmentGuideInvoker();

}  // namespace mapwright
