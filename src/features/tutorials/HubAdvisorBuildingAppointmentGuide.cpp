#include "features/hub/advisors/HubAdvisorFeature.h"
#include "features/tutorials/AppointmentLesson.h"
#include "features/tutorials/Tutorials.h"
#include "shell/overlays/PopupsController.h"

namespace mapwright {
namespace {

constexpr std::string_view guideName = "HubAdvisorBuildingAppointmentGuide";

// A factory, its popup, and an advisor for it.
Flow<> HubAdvisorBuildingAppointmentGuide(Lesson& lesson, const HubAdvisorRoster& roster, const Buildings& buildings,
                                          const DragCamera& camera) {
    return AppointToFactory(lesson, roster, buildings, camera);
}

Triggers BuildingOrAdvisorGained(Map& map, HubAdvisorFeature& advisors) {
    return Triggers(map.Opened, advisors.Upgrades().OnItemUpgraded);
}

bool MayTeach(const HubAdvisorRoster& roster, const Buildings& buildings) {
    return roster.IsOpen() && std::ranges::count_if(roster.advisors.Items(), &InventoryItem::Exists) >= 2 &&
           From(buildings.All()).Any([&](auto& building) { return IsFactoryForAdvisor(roster, building); });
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
            .isGuideAllowed = MayTeach,
            .isLearnt = HasAppointedAdvisor,
            .opening = GuideOpening::AtOnce,
            .script = HubAdvisorBuildingAppointmentGuide,
            .onEnd = [](PopupsController& popups) { popups.CloseAll(); }};
}

}  // namespace mapwright
