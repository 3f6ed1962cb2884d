#pragma once
#include <optional>

#include "engine/base/LambdaDisposable.h"
#include "engine/nodes/Canvas.h"
#include "features/guides/LessonServices.h"
#include "shell/ui/GuideCanvas.h"
#include "shell/ui/Navigator.h"
#include "world/map/Hex.h"

namespace mapwright {

struct UiLockOptions {
    std::vector<Handle<Node>> alsoAllowed;
    std::optional<BlackoutSettings> blackout = BlackoutSettings();
    Handle<Node> hole;  // of the blackout, where it isn't the target; other buttons in it look faint
};

// What a lesson keeps the player from, so that only its next step is left to him. A lock lasts as long as its result.
class LessonLocks {
public:
    explicit LessonLocks(const LessonServices& services) : services_(services) {}

    struct UiLock {
        CanvasLock canvases;
        Scope blackout;  // may be ended before the lock
        LambdaDisposable faintButtons;
    };
    // Without a target nothing can be tapped and nothing is darkened. Canvases that appear later aren't locked, nor are
    // those with `ignoresLocks`.
    [[nodiscard]] UiLock LockUiStep(Handle<Node> allowedToClickObject = {}, const UiLockOptions& options = {});
    // An end without a hex is free. No finger gets through to `MapUserInput::nowhere`.
    LambdaDisposable LockMapInput(std::optional<Hex> allowedUpHex, std::optional<Hex> allowedDownHex);
    LambdaDisposable LockMapInput(Hex allowedHex) { return LockMapInput(allowedHex, allowedHex); }
    LambdaDisposable LockLines();  // no tap removes one
    // These three aren't counted: the first one that ends frees.
    LambdaDisposable LockCameraMove();
    LambdaDisposable LockPopupsStep();
    static LambdaDisposable LockScrollStep(Handle<Node> list);
    template <class... AllowedWindows>
    [[nodiscard]] NavigationLock LockNavigationStep() {
        return services_.navigator.Lock<AllowedWindows...>();
    }

private:
    static LambdaDisposable FadeOthers(const Node& light, const std::vector<Node*>& allowed);

    const LessonServices& services_;
};

}  // namespace mapwright
