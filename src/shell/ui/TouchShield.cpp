#include "shell/ui/TouchShield.h"

#include "shell/ui/UiHierarchyProvider.h"

namespace mapwright {

LambdaDisposable CatchAllTouches(const UiHierarchyProvider& interface) {
    interface.fade.alpha = 0;
    interface.fade.SetActive(true);
    return LambdaDisposable([fade = Handle<Node>(interface.fade)] {
        if (fade) fade->SetActive(false);
    });
}

}  // namespace mapwright
