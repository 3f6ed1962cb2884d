#pragma once
#include "engine/draw/Painter.h"
#include "engine/nodes/Node.h"

namespace mapwright {

// The base of components that place the children of their node. Hidden children and those that ignore the layout are
// skipped. While a group is off or held, it keeps its size and its children stay where they are, so that tweens can
// move them.
class Group : public Component {
public:
    using Component::Component;
    void Fields(RecordFields& field);

    bool on = true;
    Sides padding;
    HorizontalAlign horizontal = HorizontalAlign::Center;
    VerticalAlign vertical = VerticalAlign::Middle;

    // Holds the group until the result is destroyed. If a flow keeps it in a local, that happens however the flow ends.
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
    float Slack(Axis axis, float content) const;  // how far the alignment moves content of that length
    void Place(Node& child, Axis axis, float start, float length) const;  // from the left or from the top

private:
    bool IsFree() const { return on && holders_.use_count() == 1; }

    std::shared_ptr<void> holders_ = std::make_shared<bool>();
    std::optional<float> measured_[2];  // for each axis
};

// Places children one after the other, from left to right or from top to bottom. Children that want to grow along the
// line share the room that is left; those that want to grow across it fill the room there.
class LineGroup : public Group {
public:
    LineGroup(Node& owner, Axis along) : Group(owner), along_(along) {}
    void Fields(RecordFields& field);

    float spacing = 0;

    // True if the child has no length along the line because it is only stretched, which has no effect there.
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

// Places children in equal cells, in rows from the top left.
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

// Keeps its node inside the device's safe area. The node's parent has to fill the screen.
class SafeArea : public Component {
public:
    using Component::Component;
    void Fields(RecordFields&) {}

    void OnActivated() override;
    void Apply();
};

}  // namespace mapwright
