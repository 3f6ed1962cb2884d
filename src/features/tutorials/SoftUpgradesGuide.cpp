#include "features/guides/GuideInvoker.h"
#include "features/guides/Lesson.h"
#include "features/level_features/soft_upgrades/ui/SoftUpgradeWindow.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "services/persistence/GameStateDataLayer.h"
#include "shell/ui/Hud.h"
#include "shell/ui/HudNames.h"

namespace mapwright {
namespace {

const PriceAward startTutorialAward{Constants::UserResource::COIN, 75};

// Leads the player to the window of upgrades, and there to the first upgrade.
Flow<> SoftUpgradesGuide(Lesson& lesson, Hud& hud, Anchors& anchors, GameStateDataLayer& state) {
    const auto windows = lesson.LockNavigationStep<SoftUpgradeWindow>();
    const auto camera = lesson.LockCameraMove();
    const auto button = hud.SetButtonActive(HudRows::UPGRADES, HudRowState::Usable);

    if (!co_await lesson.Tap(std::string(HudRows::UPGRADES), {.hand = {.zRotation = 90, .isFlipped = true}})) co_return;
    lesson.GiveOnce(state->hasGuideSoftUpgradesGold, startTutorialAward);

    const auto item = co_await anchors.Await(std::string(SoftUpgradeAnchors::FIRST_ITEM));
    if (!item) co_return;
    const auto list = lesson.LockScrollStep(anchors.Find(SoftUpgradeAnchors::LIST));
    co_await lesson.Tap(std::string(SoftUpgradeAnchors::FIRST_BUY_BUTTON), {.lock = {.hole = item}});
}

}  // namespace

GuideInvoker SoftUpgradesGuideInvoker() {
    return {.name = SOFT_UPGRADES_GUIDE,
            .invoker = "SoftUpgradesGuideInvoker",
            .title = "SoftUpgrades",
            .triggers = [](GuideStatus& guides) { return Triggers(guides.OnGuideCompleted); },
            .isGuideAllowed = [](GuideStatus& guides) { return guides.IsGuideComplete(CAMERA_SCALE_GUIDE); },
            .turn = GuideTurn::AfterOwnPlay,
            .script = SoftUpgradesGuide};
}

}  // namespace mapwright
