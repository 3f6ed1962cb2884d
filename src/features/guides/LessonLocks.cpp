#include "features/guides/LessonLocks.h"

#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Visuals.h"
#include "shell/overlays/PopupsController.h"
#include "world/connections/DragCamera.h"
#include "world/connections/MapUserInput.h"

namespace mapwright {
namespace {

// Returns the window or popup that contains the target.
Node& WholeOf(Node& target) {
    auto* node = &target;
    while (node->Parent() && !node->Parent()->TryGet<Canvas>()) node = node->Parent();
    return *node;
}

}  // namespace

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
    }
    if (options.hole || !options.blackout)
        lock.faintButtons = FadeOthers(options.hole ? *options.hole : WholeOf(*allowed.front()), allowed);
    return lock;
}

// Fades only what looks like a button. Rewards and cards, which have a border, stay fully visible.
LambdaDisposable LessonLocks::FadeOthers(const Node& light, const std::vector<Node*>& allowed) {
    std::vector<Handle<Node>> faded;
    light.ForEach<Button>([&](Button& button) {
        auto& node = button.node;
        const auto* shape = node.TryGet<Shape>();
        const bool hasFace = shape && shape->style.borderWidth == 0;
        const auto isKin = [&](const Node* other) { return node.IsBelow(*other) || other->IsBelow(node); };
        if (hasFace && node.alpha == 1 && std::ranges::none_of(allowed, isKin)) faded.emplace_back(node);
    });
    for (auto& node : faded) node->alpha = Canvas::faint;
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

LambdaDisposable LessonLocks::LockLines() {
    services_.mapInput.areLinesHeld = true;
    return LambdaDisposable([this] { services_.mapInput.areLinesHeld = false; });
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
