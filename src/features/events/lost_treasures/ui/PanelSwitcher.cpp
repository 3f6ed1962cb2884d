#include "features/events/lost_treasures/ui/PanelSwitcher.h"

#include "engine/flow/Tween.h"

namespace mapwright {

void PanelSwitcher::Show(Node& panel, float seconds) {
    shown_ = &panel;
    switching_ = Scope();
    switching_.EndWith(panels_.LifeScope());
    switching_.Start(Switch(seconds));
}

Flow<> PanelSwitcher::Switch(float seconds) {
    if (!shown_->SwitchedOn()) shown_->alpha = 0;
    shown_->SetActive(true);
    Sequence fading;
    for (auto& panel : panels_.Children()) {
        panel->catchesTouches = false;
        fading.With(Animate(*panel, panel->alpha, panel.get() == shown_ ? 1 : 0, seconds));
    }
    co_await fading;
    shown_->catchesTouches = true;
    for (auto& panel : panels_.Children())
        if (panel.get() != shown_) panel->SetActive(false);
}

}  // namespace mapwright
