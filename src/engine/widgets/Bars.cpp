#include "engine/widgets/Bars.h"

#include "engine/data/Record.h"
#include "engine/device/Input.h"

namespace mapwright {
namespace {

Rect FirstPart(Rect whole, FillDirection direction, float length) {
    const auto [x, y, width, height] = whole;
    if (direction == FillDirection::Right) return {x, y, length, height};
    if (direction == FillDirection::Left) return {x + width - length, y, length, height};
    return {x, direction == FillDirection::Up ? y : y + height - length, width, length};
}

}  // namespace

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

// The filling keeps its round ends: one that is too short for them is cut from a longer one.
void ProgressBar::DrawFilled(Painter& painter, FillDirection direction) const {
    painter.DrawShape(node.LocalRect(), groove);
    const auto inside = Inside();
    const bool isUpright = direction == FillDirection::Up || direction == FillDirection::Down;
    const float length = (isUpright ? inside.height : inside.width) * std::clamp(value, 0.f, 1.f);
    if (length <= 0) return;
    painter.PushClip(FirstPart(inside, direction, length));
    painter.DrawShape(FirstPart(inside, direction, std::max(length, std::min(inside.width, inside.height))), filling);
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
