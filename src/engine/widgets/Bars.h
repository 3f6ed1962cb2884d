#pragma once
#include "engine/draw/Painter.h"
#include "engine/nodes/Node.h"

namespace mapwright {

enum class FillDirection { Right, Left, Up, Down };  // in which the filling grows
constexpr auto NamesOf(FillDirection) {
    using enum FillDirection;
    return EnumNames<FillDirection>({{Right, "Right"}, {Left, "Left"}, {Up, "Up"}, {Down, "Down"}});
}

// A groove that fills up from the left.
class ProgressBar : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    float value = 0;  // 0 to 1
    ShapeStyle groove, filling;
    Sides padding;  // between the groove's sides and the filling

    void Draw(Painter& painter) override { DrawFilled(painter, FillDirection::Right); }

protected:
    void DrawFilled(Painter& painter, FillDirection direction) const;
    Rect Inside() const;
};

// A bar with a round knob, which the player sets with a finger.
class Slider : public ProgressBar {
public:
    using ProgressBar::ProgressBar;
    void Fields(RecordFields& field);

    ShapeStyle knob;
    float knobSize = 64;
    int steps = 0;  // above 0, it snaps to this many equal steps
    Event<float> Changed;

    // Raises `Changed` only if the value changes.
    void Set(float newValue);

    bool TakesClicks() const override { return true; }
    bool TakesDrags(Vec2 way) const override { return std::abs(way.x) >= std::abs(way.y); }
    void OnTouch(const TouchEvent& touch) override;
    void Draw(Painter& painter) override;
};

}  // namespace mapwright
