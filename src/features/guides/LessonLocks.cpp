#include "features/guides/LessonLocks.h"

#include "engine/nodes/Stage.h"
#include "engine/widgets/ScrollView.h"
#include "shell/overlays/PopupsController.h"
#include "world/connections/DragCamera.h"
#include "world/connections/MapUserInput.h"

namespace mapwright {

LessonLocks::UiLock LessonLocks::LockUiStep(Handle<Node> allowedToClickObject, const UiLockOptions& options) {
    auto& stage = services_.interface.root.GetStage();
    if (!allowedToClickObject) return {CanvasLock(stage), {}};

    std::vector allowed{allowedToClickObject.Get()};
    for (auto& node : options.alsoAllowed) allowed.push_back(node.Get());
    UiLock lock{CanvasLock(stage, allowed), {}};
    if (auto settings = options.blackout) {
        settings->blocksTouches = settings->blocksTouches && !options.hole && options.alsoAllowed.empty();
        lock.blackout =
            services_.guideCanvas.SetBlackoutActive(options.hole ? *options.hole : *allowedToClickObject, *settings);
    }
    return lock;
}

LambdaDisposable LessonLocks::LockMapInput(std::optional<Hex> allowedUpHex, std::optional<Hex> allowedDownHex) {
    LambdaDisposable restore(
        [this, up = services_.mapInput.AllowedUpHex(), down = services_.mapInput.AllowedDownHex()] {
            services_.mapInput.SetAllowedInput(up, down);
        });
    services_.mapInput.SetAllowedInput(allowedUpHex, allowedDownHex);
    return restore;
}

LambdaDisposable LessonLocks::LockCameraMove() {
    services_.camera.SetIsCameraLocked(true);
    return LambdaDisposable([this] { services_.camera.SetIsCameraLocked(false); });
}

LambdaDisposable LessonLocks::LockPopupsStep() {
    services_.popups.IsBlockedByTutorial = true;
    return LambdaDisposable([this] { services_.popups.IsBlockedByTutorial = false; });
}

LambdaDisposable LessonLocks::LockScrollStep(Handle<Node> list) {
    const auto allow = [list](bool isAllowed) {
        if (list) list->ForEach<ScrollView>([=](ScrollView& view) { view.vertical = isAllowed; });
    };
    allow(false);
    return LambdaDisposable([allow] { allow(true); });
}

}  // namespace mapwright
