#pragma once
#include "engine/nodes/Node.h"

namespace mapwright {

// For components on the node of a CustomButton that have to know of a click before the button's listeners.
class ICustomButtonClickHandler {
public:
    virtual ~ICustomButtonClickHandler() = default;
    virtual void ButtonClicked() = 0;
};

// A button without a look of its own, which ignores presses and clicks while a second finger is down.
class CustomButton : public Component {
public:
    using Component::Component;
    void Fields(RecordFields&) {}

    Event<> Click;
    void ForceClick() { Click.Raise(); }  // even while the button is blocked; no handler is told
    void PushButton() { ButtonPushed(); }
    void ReleaseButton() { ButtonReleased(); }

    bool TakesClicks() const override { return true; }
    void OnTouch(const TouchEvent& touch) override;

protected:
    virtual void ButtonPushed() {}
    virtual void ButtonReleased() {}

private:
    bool IsInteractionBlocked(const TouchEvent& touch) const;
    void ButtonClicked();

    bool isPointerDown_ = false;
};

}  // namespace mapwright
