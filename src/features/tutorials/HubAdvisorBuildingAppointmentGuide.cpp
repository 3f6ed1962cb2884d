#include "features/hub/advisors/HubAdvisorFeature.h"
#include "features/tutorials/AppointmentLesson.h"

namespace mapwright {
namespace {

bool HasAppointedAdvisor(const HubAdvisorRoster& roster, const Buildings& buildings) {
    return From(buildings.All()).Any([&](auto& building) {
        return IsFactoryForAdvisor(roster, building) && roster.appointments.Knows(building.id);
    });
}

}  // namespace

GuideInvoker HubAdvisorBuildingAppointmentGuideInvoker() {
    return FactoryAdvisorGuide("HubAdvisorBuildingAppointmentGuide", "HubAdvisorBuildingAppointmentGuideInvoker",
                               HasAppointedAdvisor);
}

}  // namespace mapwright
