#include "shell/ui/Badge.h"

#include "engine/flow/Tween.h"
#include "engine/widgets/Visuals.h"

namespace mapwright {

void Badge::SetCount(int count) { Show(count > 0, std::to_string(count)); }

void Badge::SetActive(bool isLit) { Show(isLit, "!"); }

void Badge::Show(bool isLit, std::string_view text) {
    const bool wasShown = node.Active();
    node.Find<Text>("Count").Set(text);
    node.SetActive(isLit);
    if (node.Active() && !wasShown) Animate(*this, node.drawnScale, 0.4f, 1, 0.25f, {.ease = Ease::OutBack});
}

}  // namespace mapwright
