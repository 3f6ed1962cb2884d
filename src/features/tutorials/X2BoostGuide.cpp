#include "features/guides/GuideInvoker.h"
#include "features/guides/Lesson.h"
#include "services/core/ids/GuideNames.h"
#include "services/core/lifecycle/GuideStatus.h"
#include "shell/ui/HudNames.h"
#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {
namespace {

Flow<> TapBoost(Lesson& lesson, Anchors& anchors) {
    const auto windows = lesson.LockNavigationStep<>();
    const auto input = lesson.LockMapInput(MapUserInput::nowhere);
    const auto camera = lesson.LockCameraMove();
    const auto button = co_await anchors.Await(std::string(HudAnchors::SPEED_BOOST));
    if (!button) co_return;

    const auto interface = lesson.LockUiStep(anchors.Find(HudRows::BOOSTERS));
    const auto hand = lesson.ShowTapHand(button);
    co_await lesson.WaitForX2BoostActivate();
}

// Leads the player to their first speed boost. The boost's panel appears with this guide, and the boost is free until
// the guide ends. The guide waits for the boost's announcement to disappear, so that no other lesson darkens it.
Flow<> X2BoostGuide(Lesson& lesson, Anchors& anchors, UiHierarchyProvider& interface) {
    co_await TapBoost(lesson, anchors);
    co_await Until([&, announcement = Handle(interface.topHud.Find("X2Effect"))] {
        return !announcement || !announcement->Active();
    });
}

}  // namespace

GuideInvoker X2BoostGuideInvoker() {
    return {.name = X2_BOOST_GUIDE,
            .invoker = "X2BoostGuideInvoker",
            .title = "X2Boost",
            .triggers = [](GuideStatus& guides) { return Triggers(guides.OnGuideCompleted); },
            .isGuideAllowed = [](GuideStatus& guides) { return guides.IsGuideComplete(MAP_UPGRADE_GUIDE); },
            .script = X2BoostGuide};
}

}  // namespace mapwright
