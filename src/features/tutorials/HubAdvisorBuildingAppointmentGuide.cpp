#include "features/guides/GuideInvoker.h"
#include "features/hub/advisors/HubAdvisorFeature.h"
#include "features/tutorials/AppointmentLesson.h"
#include "shell/overlays/PopupsController.h"

namespace mapwright {
namespace {

constexpr std::string_view guideName = "HubAdvisorBuildingAppointmentGuide";

Triggers BuildingOrAdvisorGained(Map& map, HubAdvisorFeature& advisors) {
    return Triggers(map.Opened, advisors.Upgrades().OnItemUpgraded);
}

bool HasAppointedAdvisor(const HubAdvisorRoster& roster, const Buildings& buildings) {
    return From(buildings.All()).Any([&](auto& building) {
        return IsFactoryForAdvisor(roster, building) && roster.appointments.Knows(building.id);
    });
}

}  // namespace

GuideInvoker HubAdvisorBuildingAppointmentGuideInvoker() {
    return {.name = guideName,
            .invoker = "HubAdvisorBuildingAppointmentGuideInvoker",
            .title = guideName,
            .triggers = BuildingOrAdvisorGained,
            .isGuideAllowed = MayAppointToFactory,
            .isLearnt = HasAppointedAdvisor,
            .turn = GuideTurn::AfterOwnPlay,
            .opening = GuideOpening::AtOnce,
            .script = AppointToFactory,
            .onEnd = [](PopupsController& popups) { popups.CloseAll(); }};
}

}  // namespace mapwright
