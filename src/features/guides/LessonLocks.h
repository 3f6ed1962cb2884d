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
    Handle<Node> hole;  // what the blackout leaves light, if not the target; other buttons in it look faint
};

// The locks that leave the player only the lesson's next step. A lock lasts as long as the object that the call
// returns.
class LessonLocks {
public:
    explicit LessonLocks(const LessonServices& services) : services_(services) {}

    struct UiLock {
        CanvasLock canvases;
        Scope blackout;  // may be ended before the lock
        LambdaDisposable faintButtons;
    };
    // Without a target no button can be tapped and nothing is darkened. Canvases that appear later aren't locked, nor
    // are those with `ignoresLocks`.
    [[nodiscard]] UiLock LockUiStep(Handle<Node> allowedToClickObject = {}, const UiLockOptions& options = {});
    // Limits where a finger may be lifted and put down on the map. Without a hex, any place is allowed, and
    // `MapUserInput::nowhere` allows none.
    LambdaDisposable LockMapInput(std::optional<Hex> allowedUpHex, std::optional<Hex> allowedDownHex);
    LambdaDisposable LockMapInput(Hex allowedHex) { return LockMapInput(allowedHex, allowedHex); }
    // These four locks aren't counted: if several overlap, the first one that ends unlocks for all.
    LambdaDisposable LockLines();  // taps no longer remove lines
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
