#pragma once
#include <concepts>

#include "engine/flow/Tween.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// Sinks under the finger and turns grey while its node is not interactable.
class Button : public Component {
public:
    using Component::Component;
    void Fields(RecordFields&) {}

    Event<> Clicked;                   // raised by every click while the node is interactable
    Event<const TouchEvent&> Touched;  // press, release, enter and leave too, even while not interactable
    void Click() { Clicked.Raise(); }  // only raises `Clicked`, even when a tap would do nothing
    bool Pressed() const { return held_; }

    bool TakesClicks() const override { return true; }
    void OnTouch(const TouchEvent& touch) override;
    void OnActivated() override { SetSink(0); }
    void OnDeactivated() override { held_ = false; }

protected:
    virtual void OnClick() { Clicked.Raise(); }

private:
    void SetSink(float sink);

    bool held_ = false;
    Tween rising_;
};

// Starts a flow with each click on any of the buttons; clicks that come while it runs are dropped. All other buttons
// keep working, because the flow may wait for a window it opened. The function may take the clicked button.
//
//     StartOnClick(scope, {&buy}, [this] { return Buy(); });
//
// If every click should start a flow, connect to `Clicked` instead.
template <class Function>
void StartOnClick(Scope& scope, std::initializer_list<Button*> buttons, Function makeFlow) {
    auto running = std::make_shared<RunningFlow>();
    for (auto* button : buttons)
        scope.Add(button->Clicked.Connect([=, &scope]() mutable {
            if (!running->IsOver()) return;
            if constexpr (std::invocable<Function, Button&>)
                *running = scope.Start(makeFlow(*button));
            else
                *running = scope.Start(makeFlow());
        }));
}

// Reports drags that begin on its node: the beginning, then each movement and the end with the node that the finger is
// over, not counting the dragged one.
class Draggable : public Component {
public:
    using Component::Component;
    void Fields(RecordFields&) {}

    Event<const TouchEvent&> Dragged;

    bool TakesDrags(Vec2) const override { return node.CanInteract(); }
    void OnTouch(const TouchEvent& touch) override;
};

// A button that is on or off. Its children "On" and "Off", if it has them, show which.
class Toggle : public Button {
public:
    using Button::Button;
    void Fields(RecordFields& field);

    bool IsOn() const { return isOn_; }
    void Set(bool on);  // raises `Changed` only if it changes
    Event<bool> Changed;

    void OnActivated() override;

protected:
    void OnClick() override;

private:
    void Show();

    bool isOn_ = false;
};

}  // namespace mapwright
