#include "features/guides/GuideInvoker.h"
#include "features/guides/Lesson.h"
#include "services/persistence/GameStateDataLayer.h"
#include "shell/overlays/PopupsController.h"
#include "world/economy/LevelSectorInfo.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/economy/WalletService.h"

namespace mapwright {
namespace {

constexpr Hex moveCameraHex{11, 9};
constexpr int sector = 2;

// Shows how to buy the second sector with the button of its lock.
Flow<> OpenLockGuide(Lesson& lesson, DragCamera& camera, PopupsController& popups, Anchors& anchors) {
    const auto windows = lesson.LockNavigationStep<>();
    popups.CloseAll();
    camera.MoveCameraToHexTween(moveCameraHex, 0.5f);
    const auto still = lesson.LockCameraMove();
    const auto input = lesson.LockMapInput(MapUserInput::nowhere);
    const auto untilItShows = lesson.LockUiStep();
    const auto button = co_await anchors.Await("sector_unlock_button");
    if (!button) co_return;

    const auto interface = lesson.LockUiStep(button, {.hole = button->Parent()});
    const auto hand = lesson.ShowTapHand(button);
    co_await lesson.WaitForLockOpened(sector);
}

void PaySector(Lesson& lesson, GameStateDataLayer& state, const LevelSectorInfoProvider& prices) {
    lesson.GiveOnce(state->isGuideOpenSectorGold, prices.GetSectorOpenPrice(sector));
}

}  // namespace

GuideInvoker LockGuideInvoker() {
    return {
        .name = "OpenLockGuide",
        .invoker = "LockGuideInvoker",
        .title = "Open Lock",
        .triggers = [](Map& map, WalletService& wallet) { return Triggers(map.Opened, wallet.Coin().AddedOrRemoved); },
        .isGuideAllowed = [](TryUnlockSectorCommand& unlock) { return unlock.Check(sector).IsDone(); },
        .script = OpenLockGuide,
        .onStart = PaySector};
}

}  // namespace mapwright
