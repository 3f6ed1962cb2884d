#include "features/guides/Lesson.h"
#include "features/hub/advisors/HubAdvisorFeature.h"
#include "features/hub/advisors/ui/AdvisorSelectWindow.h"
#include "features/tutorials/Tutorials.h"
#include "shell/overlays/PopupsController.h"
#include "world/connections/DragCamera.h"

namespace mapwright {
namespace {

constexpr std::string_view guideName = "HubAdvisorBuildingAppointmentGuide";
const TapOptions inTheLight{.lock = {.blackout = {}}};

bool IsTarget(const Building& building) {
    return building.open && building.data->buildingChainTypes >= BuildingChainTypes::Third;
}

// The one nearest to the middle of the screen.
const Building* ClosestTarget(const Buildings& buildings, const DragCamera& camera) {
    const auto distance = [&](const Building& building) {
        const auto& view = camera.MainCamera();
        const Vec2 way = view.WorldToScreen(hexLayout.HexToPixel3(building.hex)).point - view.screen / 2;
        return Vec2{way.x / view.screen.x, way.y / view.screen.y}.Length();
    };
    const Building* closest = nullptr;
    for (auto& building : buildings.All())
        if (IsTarget(building) && (!closest || distance(building) < distance(*closest))) closest = &building;
    return closest;
}

// A factory, its popup, and an advisor for it. Who has found out by himself needs no lesson.
Flow<> HubAdvisorBuildingAppointmentGuide(Lesson& lesson, const HubAdvisorFeature& advisors, const Buildings& buildings,
                                          const DragCamera& dragCamera) {
    const auto* target = ClosestTarget(buildings, dragCamera);
    const auto isServed = [&](auto& building) {
        return IsTarget(building) && advisors.MapAdvisorAppointmentService.Knows(building.id);
    };
    if (!target || From(buildings.All()).Any(isServed)) co_return;
    co_await lesson.WaitForAllWindowsClosedStep();
    co_await lesson.WaitForCameraAvailable();
    const auto windows = lesson.LockNavigationStep<AdvisorBuildingSelectWindow>();
    const auto input = lesson.LockMapInput(MapUserInput::nowhere);
    const auto camera = lesson.LockCameraMove();
    {
        const auto interface = lesson.LockUiStep();
        const auto following = co_await lesson.FollowCameraStep(target->hex);
        co_await Seconds(1);
        if (!co_await lesson.TapBuilding(target->hex)) co_return;
    }
    {
        const auto popups = lesson.LockPopupsStep();
        if (!co_await lesson.Tap("popup_advisor", inTheLight)) co_return;
    }
    if (co_await lesson.Top<AdvisorBuildingSelectWindow>()) co_await lesson.Tap("advisor_to_appoint", inTheLight);
}

Triggers BuildingOrAdvisorGained(Map& map, HubAdvisorFeature& advisors) {
    return Triggers(map.Opened, advisors.Upgrades().OnItemUpgraded);
}

bool MayTeach(HubAdvisorFeature& advisors, const Buildings& buildings) {
    return advisors.IsOpen() && std::ranges::count_if(advisors.Items(), &InventoryItem::Exists) >= 2 &&
           From(buildings.All()).Any(IsTarget);
}

}  // namespace

GuideInvoker HubAdvisorBuildingAppointmentGuideInvoker() {
    return {.name = guideName,
            .invoker = "HubAdvisorBuildingAppointmentGuideInvoker",
            .title = guideName,
            .triggers = BuildingOrAdvisorGained,
            .isGuideAllowed = MayTeach,
            .opening = GuideOpening::AtOnce,
            .script = HubAdvisorBuildingAppointmentGuide,
            .onEnd = [](PopupsController& popups) { popups.CloseAll(); }};
}

}  // namespace mapwright
