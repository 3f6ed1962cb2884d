#include "features/guides/GuideInvoker.h"
#include "features/tutorials/MapLesson.h"
#include "services/core/ids/GuideNames.h"
#include "shell/overlays/PopupsController.h"
#include "world/economy/UpgradeBuildingCommand.h"

namespace mapwright {
namespace {

constexpr Hex stepHexSawWill{6, 6};
constexpr int mostOpenHexesBefore = 10;

Flow<bool> NewOpenUpgradeTile(Lesson& lesson, DragCamera& camera) {
    camera.MoveCameraToHexTween(stepHexSawWill, 0.5f);
    const auto interface = lesson.LockUiStep();
    const auto still = lesson.LockCameraMove();
    co_return co_await lesson.TapBuilding(stepHexSawWill);
}

Flow<> TapUpgrade(Lesson& lesson, Anchors& anchors, const BuildingPopup& popup) {
    const auto input = lesson.LockMapInput(MapUserInput::nowhere);
    const auto popups = lesson.LockPopupsStep();
    const auto still = lesson.LockCameraMove();
    const auto button = co_await anchors.Await("upgrade_building_button");
    if (!button) co_return;
    const auto hand = lesson.ShowTapHand(button);
    const auto interface = lesson.LockUiStep(button, {.hole = popup.View()});
    co_await lesson.WaitForUpgradeTap(stepHexSawWill);
}

// Leads the player from the sawmill to the upgrade button in its popup.
Flow<> MapUpgradeGuide(Lesson& lesson, MapLesson& map, Buildings& buildings, BuildingPopup& popup, DragCamera& camera,
                       Anchors& anchors) {
    const auto windows = lesson.LockNavigationStep<>();
    const auto* sawmill = buildings.TryGetBuilding(stepHexSawWill);
    if (sawmill && sawmill->level >= 2) co_return co_await Seconds(0.3f);

    const auto protection = co_await map.Protect({stepHexSawWill});
    if (popup.Shown() != sawmill && !co_await NewOpenUpgradeTile(lesson, camera)) co_return;
    lesson.nextStep = 2;
    co_await TapUpgrade(lesson, anchors, popup);
}

void PayUpgrade(Lesson& lesson, GameStateDataLayer& state, Buildings& buildings,
                BuildingUpgradePriceInfoProvider& prices) {
    if (const auto* sawmill = buildings.TryGetBuilding(stepHexSawWill))
        lesson.GiveOnce(state->isGuideUpgradeGold, prices.CalculateUpgradePriceForBuilding(*sawmill));
}

}  // namespace

GuideInvoker MapUpgradeGuideInvoker() {
    return {.name = MAP_UPGRADE_GUIDE,
            .invoker = "MapUpgradeGuideInvoker",
            .title = "MapUpgrade",
            .triggers = [](Map& map) { return Triggers(map.Opened); },
            .isGuideAllowed = [](Map& map) { return map.OpenCount() > mostOpenHexesBefore; },
            .script = MapUpgradeGuide,
            .onStart = PayUpgrade,
            .onEnd =
                [](PopupsController& popups, DragCamera& camera) {
                    popups.Hide();
                    ShowFirstRegion(camera);
                }};
}

}  // namespace mapwright
