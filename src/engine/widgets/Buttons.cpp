#include "engine/widgets/Buttons.h"

#include "engine/data/Record.h"
#include "engine/device/Input.h"
#include "engine/widgets/Visuals.h"

namespace mapwright {

void Button::OnTouch(const TouchEvent& touch) {
    const bool usable = node.CanInteract();
    switch (touch.kind) {
        case TouchKind::Press:
        case TouchKind::Enter:
            held_ = usable;
            if (!usable) break;
            rising_.Stop();
            SetSink(1);
            break;
        case TouchKind::Release:
        case TouchKind::Leave:
            if (std::exchange(held_, false))
                rising_ = Animate(node, [this](float sink) { SetSink(sink); }, 1, 0, 0.12f);
            break;
        default:
            break;
    }
    const Handle<Node> alive(node);
    Touched.Raise(touch);
    if (touch.kind == TouchKind::Click && usable && alive) OnClick();
}

// A raised button sinks into its edge and takes its content along; any other shrinks a little.
void Button::SetSink(float sink) {
    auto* face = node.TryGet<Shape>();
    if (face && face->style.edgeHeight > 0) {
        constexpr float deepest = 0.8f;
        face->style.sink = deepest * sink;
        node.contentShift = {0, (0.5f - face->style.sink) * face->style.edgeHeight};
    } else {
        node.drawnScale = 1 - 0.06f * sink;
    }
}

void Draggable::OnTouch(const TouchEvent& touch) {
    if (touch.kind >= TouchKind::DragBegin) Dragged.Raise(touch);
}

void Toggle::Fields(RecordFields& field) { field("on", isOn_); }

void Toggle::Set(bool on) {
    if (isOn_ == on) return;
    isOn_ = on;
    Show();
    Changed.Raise(on);
}

void Toggle::OnClick() {
    Set(!isOn_);
    Clicked.Raise();
}

void Toggle::OnActivated() {
    Button::OnActivated();
    Show();
}

void Toggle::Show() {
    if (auto* on = node.TryFind("On")) on->SetActive(isOn_);
    if (auto* off = node.TryFind("Off")) off->SetActive(!isOn_);
}

}  // namespace mapwright
