#include "features/tutorials/AppointmentLesson.h"

#include "features/hub/advisors/ui/AdvisorSelectWindow.h"
#include "shell/overlays/PopupsController.h"
#include "world/connections/DragCamera.h"

namespace mapwright {
namespace {

// The popup of a damaged building only offers its repair.
bool CanShow(const AdvisorRoster& roster, const Building& building) {
    return IsFactoryForAdvisor(roster, building) && !building.isDamaged;
}

const Building* ClosestFactory(const AdvisorRoster& roster, const Buildings& buildings, const DragCamera& camera) {
    const auto distance = [&](const Building& building) {
        const auto& view = camera.MainCamera();
        const Vec2 way = view.WorldToScreen(hexLayout.HexToPixel3(building.hex)).point - view.screen / 2;
        return Vec2{way.x / view.screen.x, way.y / view.screen.y}.Length();
    };
    const Building* closest = nullptr;
    for (auto& building : buildings.All())
        if (CanShow(roster, building) && (!closest || distance(building) < distance(*closest))) closest = &building;
    return closest;
}

bool MayAppointToFactory(const AdvisorRoster& roster, const Buildings& buildings) {
    return roster.IsOpen() && std::ranges::count_if(roster.advisors.Items(), &InventoryItem::Exists) >= 2 &&
           From(buildings.All()).Any([&](auto& building) { return CanShow(roster, building); });
}

// Leads the player to the factory nearest to the middle of the screen, and through its popup to an advisor for it. Ends
// early if the next target is missing, for example because a rival has taken the factory: the lesson then comes again.
Flow<> AppointToFactory(Lesson& lesson, const AdvisorRoster& roster, const Buildings& buildings,
                        const DragCamera& dragCamera) {
    lesson.isInVain = true;
    const auto* factory = ClosestFactory(roster, buildings, dragCamera);
    if (!factory) co_return;
    co_await lesson.WaitForAllWindowsClosedStep();
    co_await lesson.WaitForCameraAvailable();
    const auto windows = lesson.LockNavigationStep<AdvisorBuildingSelectWindow>();
    const auto input = lesson.LockMapInput(MapUserInput::nowhere);
    const auto camera = lesson.LockCameraMove();
    {
        const auto interface = lesson.LockUiStep();
        const auto following = co_await lesson.FollowCameraStep(factory->hex);
        co_await Seconds(1);
        if (!co_await lesson.TapBuilding(factory->hex)) co_return;
    }
    {
        const auto popups = lesson.LockPopupsStep();
        if (!co_await lesson.Tap("popup_advisor", inTheLight)) co_return;
    }
    if (co_await lesson.Top<AdvisorBuildingSelectWindow>())
        lesson.isInVain =
            !co_await lesson.Tap("advisor_to_appoint", inTheLight) || !IsFactoryForAdvisor(roster, *factory);
}

}  // namespace

bool IsFactoryForAdvisor(const AdvisorRoster& roster, const Building& building) {
    return building.open && building.Type() != BuildingTypes::City && roster.Takes(building);
}

GuideInvoker FactoryAdvisorGuide(std::string_view name, std::string_view invoker, WithServices<bool> isLearnt) {
    return {.name = name,
            .invoker = invoker,
            .title = name,
            .triggers =
                [](Map& map, AdvisorRoster& roster) {
                    return Triggers(map.Opened, roster.advisors.Upgrades().OnItemUpgraded);
                },
            .isGuideAllowed = MayAppointToFactory,
            .isLearnt = std::move(isLearnt),
            .turn = GuideTurn::AfterOwnPlay,
            .opening = GuideOpening::AtOnce,
            .script = AppointToFactory,
            .onEnd = [](PopupsController& popups) { popups.CloseAll(); }};
}

}  // namespace mapwright
