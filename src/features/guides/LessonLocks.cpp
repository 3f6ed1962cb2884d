#include "features/guides/LessonLocks.h"

#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/ScrollView.h"
#include "shell/overlays/PopupsController.h"
#include "world/connections/DragCamera.h"
#include "world/connections/MapUserInput.h"

namespace mapwright {

LessonLocks::UiLock LessonLocks::LockUiStep(Handle<Node> allowedToClickObject, const UiLockOptions& options) {
    auto& stage = services_.interface.root.GetStage();
    if (!allowedToClickObject) return {CanvasLock(stage), {}, {}};

    std::vector allowed{allowedToClickObject.Get()};
    for (auto& node : options.alsoAllowed) allowed.push_back(node.Get());
    UiLock lock{CanvasLock(stage, allowed), {}, {}};
    if (auto settings = options.blackout) {
        settings->blocksTouches = settings->blocksTouches && !options.hole && options.alsoAllowed.empty();
        lock.blackout =
            services_.guideCanvas.SetBlackoutActive(options.hole ? *options.hole : *allowedToClickObject, *settings);
        if (options.hole && options.fadesOthers) lock.faintButtons = FadeOthers(*options.hole, allowed);
    } else if (const auto* window = services_.navigator.CurrentScreen();
               window && options.fadesOthers && allowedToClickObject->IsBelow(window->node)) {
        lock.faintButtons = FadeOthers(window->node, allowed);
    }
    return lock;
}

LambdaDisposable LessonLocks::FadeOthers(const Node& light, const std::vector<Node*>& allowed) {
    constexpr float faint = 0.35f;
    std::vector<Handle<Node>> faded;
    light.ForEach<Button>([&](Button& button) {
        const auto isKin = [&](const Node* node) { return button.node.IsBelow(*node) || node->IsBelow(button.node); };
        if (button.node.alpha == 1 && std::ranges::none_of(allowed, isKin)) faded.emplace_back(button.node);
    });
    for (auto& node : faded) node->alpha = faint;
    return LambdaDisposable([faded] {
        for (auto& node : faded)
            if (node) node->alpha = 1;
    });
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
