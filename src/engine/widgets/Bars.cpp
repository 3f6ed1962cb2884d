#include "engine/widgets/Bars.h"

#include "engine/data/Record.h"
#include "engine/device/Input.h"

namespace mapwright {

void ProgressBar::Fields(RecordFields& field) {
    field("value", value);
    field("groove", groove);
    field("filling", filling);
    field("padding", padding);
}

Rect ProgressBar::Inside() const {
    const auto [x, y, width, height] = node.LocalRect();
    return {x + padding.left, y + padding.bottom, width - padding.left - padding.right,
            height - padding.top - padding.bottom};
}

// The filling keeps its round ends: a small one is cut from a round one.
void ProgressBar::Draw(Painter& painter) {
    painter.DrawShape(node.LocalRect(), groove);
    auto full = Inside();
    const float width = full.width * std::clamp(value, 0.f, 1.f);
    if (width <= 0) return;
    painter.PushClip({full.x, full.y, width, full.height});
    full.width = std::max(width, std::min(full.width, full.height));
    painter.DrawShape(full, filling);
    painter.PopClip();
}

void Slider::Fields(RecordFields& field) {
    ProgressBar::Fields(field);
    field("knob", knob);
    field("knobSize", knobSize);
    field("steps", steps);
}

void Slider::Set(float newValue) {
    newValue = std::clamp(newValue, 0.f, 1.f);
    if (steps > 0) newValue = std::round(newValue * static_cast<float>(steps)) / static_cast<float>(steps);
    if (newValue == value) return;
    value = newValue;
    Changed.Raise(value);
}

void Slider::OnTouch(const TouchEvent& touch) {
    if (!node.CanInteract() || touch.finger.cancelled) return;
    if (touch.kind != TouchKind::Click && touch.kind != TouchKind::DragBegin && touch.kind != TouchKind::Drag) return;
    const auto inside = Inside();
    Set((node.LocalPoint(touch.finger.position).x - inside.x) / inside.width);
}

void Slider::Draw(Painter& painter) {
    ProgressBar::Draw(painter);
    const auto inside = Inside();
    const Vec2 middle{inside.x + inside.width * value, inside.Center().y};
    painter.DrawShape({middle.x - knobSize / 2, middle.y - knobSize / 2, knobSize, knobSize}, knob);
}

}  // namespace mapwright
