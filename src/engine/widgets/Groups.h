#pragma once
#include "engine/draw/Painter.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// Components that place the children of their node. Hidden children and those that ignore the layout take no part.
// While a group is off or held, it keeps its size and its children stay where they are, so that tweens can move them.
class Group : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    bool on = true;
    Sides padding;
    HorizontalAlign horizontal = HorizontalAlign::Center;
    VerticalAlign vertical = VerticalAlign::Middle;

    // For as long as the result lives, however the flow that keeps it ends.
    [[nodiscard]] std::shared_ptr<void> Hold() const { return holders_; }

    float ContentSize(Axis axis) final;
    void ArrangeChildren(Axis axis) final;

protected:
    virtual float Measure(Axis axis) = 0;
    virtual void Arrange(Axis axis) = 0;

    std::vector<Node*> Placed() const;
    float StartPadding(Axis axis) const { return axis == Axis::Horizontal ? padding.left : padding.top; }
    float Padding(Axis axis) const {
        return axis == Axis::Horizontal ? padding.left + padding.right : padding.top + padding.bottom;
    }
    float Room(Axis axis) const;                  // inside the padding
    float Slack(Axis axis, float content) const;  // how far the alignment moves a content of that length
    void Place(Node& child, Axis axis, float start, float length) const;  // from the left or from the top

private:
    bool IsFree() const { return on && holders_.use_count() == 1; }

    std::shared_ptr<void> holders_ = std::make_shared<bool>();
    std::optional<float> measured_[2];  // for each axis
};

// One after the other, from left to right or from top to bottom. What is left over goes to the children that want to
// grow; across, they fill the line.
class LineGroup : public Group {
public:
    LineGroup(Node& owner, Axis along) : Group(owner), along_(along) {}
    void Fields(RecordFields& field);

    float spacing = 0;

    // A stretched child would lie along the whole line, where each has a length of its own.
    bool GivesNoLength(const Node& child) const;

private:
    float Measure(Axis axis) override;
    void Arrange(Axis axis) override;
    float Length(Axis axis, const std::vector<Node*>& placed) const;

    Axis along_;
};
class Row : public LineGroup {
public:
    explicit Row(Node& owner) : LineGroup(owner, Axis::Horizontal) {}
};
class Column : public LineGroup {
public:
    explicit Column(Node& owner) : LineGroup(owner, Axis::Vertical) {}
};

// Equal cells in rows from the top left.
class Grid : public Group {
public:
    using Group::Group;
    void Fields(RecordFields& field);

    Vec2 cell{100, 100}, spacing;
    int columns = 0;  // 0: as many as there is room for

private:
    float Measure(Axis axis) override;
    void Arrange(Axis axis) override;
    int Columns() const;
};

// Keeps its node, which lies in one that fills the screen, inside the device's safe area.
class SafeArea : public Component {
public:
    using Component::Component;
    void Fields(RecordFields&) {}

    void OnActivated() override;
    void Apply();
};

}  // namespace mapwright
