#include "features/guides/LessonLocks.h"

#include "engine/nodes/Stage.h"
#include "engine/widgets/ScrollView.h"
#include "shell/overlays/PopupsController.h"
#include "world/connections/DragCamera.h"
#include "world/connections/MapUserInput.h"

namespace mapwright {

LessonLocks::UiLock LessonLocks::LockUiStep(Handle<Node> allowedToClickObject, const UiLockOptions& options) {
    auto& stage = interface_.root.GetStage();
    if (!allowedToClickObject) return {CanvasLock(stage), {}};

    std::vector allowed{allowedToClickObject.Get()};
    for (auto& node : options.alsoAllowed) allowed.push_back(node.Get());
    UiLock lock{CanvasLock(stage, allowed), {}};
    if (auto settings = options.blackout) {
        settings->blocksTouches = settings->blocksTouches && !options.hole && options.alsoAllowed.empty();
        lock.blackout = guideCanvas_.SetBlackoutActive(options.hole ? *options.hole : *allowedToClickObject, *settings);
    }
    return lock;
}

LambdaDisposable LessonLocks::LockMapInput(std::optional<Hex> allowedUpHex, std::optional<Hex> allowedDownHex) {
    LambdaDisposable restore([this, up = mapInput_.AllowedUpHex(), down = mapInput_.AllowedDownHex()] {
        mapInput_.SetAllowedInput(up, down);
    });
    mapInput_.SetAllowedInput(allowedUpHex, allowedDownHex);
    return restore;
}

LambdaDisposable LessonLocks::LockCameraMove() {
    camera_.SetIsCameraLocked(true);
    return LambdaDisposable([this] { camera_.SetIsCameraLocked(false); });
}

LambdaDisposable LessonLocks::LockPopupsStep() {
    popups_.IsBlockedByTutorial = true;
    return LambdaDisposable([this] { popups_.IsBlockedByTutorial = false; });
}

LambdaDisposable LessonLocks::LockScrollStep(Handle<Node> list) {
    const auto allow = [list](bool isAllowed) {
        if (list) list->ForEach<ScrollView>([=](ScrollView& view) { view.vertical = isAllowed; });
    };
    allow(false);
    return LambdaDisposable([allow] { allow(true); });
}

}  // namespace mapwright
