#include "debug/widgets/CustomButton.h"

#include "engine/nodes/Stage.h"

namespace mapwright {

void CustomButton::OnTouch(const TouchEvent& touch) {
    const bool isBlocked = IsInteractionBlocked(touch);
    switch (touch.kind) {
        case TouchKind::Press:
            if (isBlocked) break;
            isPointerDown_ = true;
            ButtonPushed();
            break;
        case TouchKind::Release:
            ButtonReleased();
            isPointerDown_ = false;
            break;
        case TouchKind::Enter:
            if (isPointerDown_ && !isBlocked) ButtonPushed();
            break;
        case TouchKind::Leave:
            if (isPointerDown_) ButtonReleased();
            break;
        case TouchKind::Click:
            if (!isBlocked) ButtonClicked();
            break;
        default:
            break;
    }
}

bool CustomButton::IsInteractionBlocked(const TouchEvent& touch) const {
    auto isAnother = [&](const Finger& finger) { return finger.id != touch.finger.id; };
    return !node.CanInteract() || std::ranges::any_of(node.GetStage().input.Fingers(), isAnother);
}

void CustomButton::ButtonClicked() {
    for (auto& component : node.Components())
        if (auto* handler = dynamic_cast<ICustomButtonClickHandler*>(component.get())) handler->ButtonClicked();
    Click.Raise();
}

}  // namespace mapwright
