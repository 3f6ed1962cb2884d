#include "engine/widgets/Groups.h"

#include "engine/data/Record.h"
#include "engine/nodes/Stage.h"

namespace mapwright {

void Group::Fields(RecordFields& field) {
    field("on", on);
    field("padding", padding);
    field("horizontal", horizontal);
    field("vertical", vertical);
}

float Group::ContentSize(Axis axis) {
    auto& size = measured_[static_cast<int>(axis)];
    if (IsFree() || !size) size = Measure(axis);
    return *size;
}

void Group::ArrangeChildren(Axis axis) {
    if (IsFree()) Arrange(axis);
}

std::vector<Node*> Group::Placed() const {
    std::vector<Node*> placed;
    for (auto& child : node.Children())
        if (child->SwitchedOn() && !child->ignoresLayout) placed.push_back(child.get());
    return placed;
}

float Group::Room(Axis axis) const { return Along(axis, node.Size()) - Padding(axis); }

float Group::Slack(Axis axis, float content) const {
    const int share = axis == Axis::Horizontal ? static_cast<int>(horizontal) : static_cast<int>(vertical);
    return (Room(axis) - content) * static_cast<float>(share) / 2;
}

void Group::Place(Node& child, Axis axis, float start, float length) const {
    start += StartPadding(axis);
    child.Settle(axis, axis == Axis::Horizontal ? start : node.Size().y - start - length, length);
}

void LineGroup::Fields(RecordFields& field) {
    Group::Fields(field);
    field("spacing", spacing);
}

bool LineGroup::GivesNoLength(const Node& child) const {
    const auto& wish = child.Wish(along_);
    const bool isStretched = Along(along_, child.place.anchorMin) != Along(along_, child.place.anchorMax);
    const bool hasWish = wish.grow > 0 || wish.fitsContent || wish.minimum > 0 || child.aspectRatio > 0;
    return isStretched && child.SwitchedOn() && !child.ignoresLayout && !hasWish &&
           Along(along_, child.place.size) <= 0;
}

float LineGroup::Measure(Axis axis) { return Length(axis, Placed()) + Padding(axis); }

float LineGroup::Length(Axis axis, const std::vector<Node*>& placed) const {
    float content = axis == along_ ? spacing * static_cast<float>(std::max<std::size_t>(placed.size(), 1) - 1) : 0;
    for (auto* child : placed) {
        const float wanted = child->WantedLength(axis);
        content = axis == along_ ? content + wanted : std::max(content, wanted);
    }
    return content;
}

void LineGroup::Arrange(Axis axis) {
    const auto placed = Placed();
    if (axis != along_) {
        for (auto* child : placed) {
            const float length = child->Wish(axis).grow > 0 ? Room(axis) : child->WantedLength(axis);
            Place(*child, axis, Slack(axis, length), length);
        }
        return;
    }
    float growth = 0;
    for (auto* child : placed) growth += child->Wish(axis).grow;
    float content = Length(axis, placed);
    const float share = growth > 0 ? std::max(Room(axis) - content, 0.f) / growth : 0;
    auto lengthOf = [&](const Node& child) {
        return std::min(child.WantedLength(axis) + share * child.Wish(axis).grow, child.Wish(axis).maximum);
    };
    for (auto* child : placed) content += lengthOf(*child) - child->WantedLength(axis);
    float start = Slack(axis, content);
    for (auto* child : placed) {
        const float length = lengthOf(*child);
        Place(*child, axis, start, length);
        start += length + spacing;
    }
}

void Grid::Fields(RecordFields& field) {
    Group::Fields(field);
    field("cell", cell);
    field("spacing", spacing);
    field("columns", columns);
}

int Grid::Columns() const {
    if (columns > 0) return columns;
    return std::max(1, static_cast<int>((Room(Axis::Horizontal) + spacing.x) / (cell.x + spacing.x)));
}

float Grid::Measure(Axis axis) {
    const int count = static_cast<int>(Placed().size());
    const int cells =
        axis == Axis::Horizontal ? std::min(count, columns > 0 ? columns : count) : (count + Columns() - 1) / Columns();
    const float step = Along(axis, cell + spacing);
    return Padding(axis) + std::max(0.f, step * static_cast<float>(cells) - Along(axis, spacing));
}

void Grid::Arrange(Axis axis) {
    const auto placed = Placed();
    const int perRow = Columns(), count = static_cast<int>(placed.size());
    const int cells = axis == Axis::Horizontal ? std::min(count, perRow) : (count + perRow - 1) / perRow;
    const float step = Along(axis, cell + spacing);
    const float start = Slack(axis, step * static_cast<float>(cells) - Along(axis, spacing));
    for (int i = 0; i < count; ++i) {
        const int place = axis == Axis::Horizontal ? i % perRow : i / perRow;
        Place(*placed[i], axis, start + step * static_cast<float>(place), Along(axis, cell));
    }
}

void SafeArea::OnActivated() {
    Apply();
    node.ActiveScope().Add(node.GetStage().ScreenChanged.Connect([this] { Apply(); }));
}

void SafeArea::Apply() {
    const auto screen = node.GetStage().Size();
    const auto [x, y, width, height] = node.GetStage().SafeArea();
    node.place.anchorMin = {0, 0};
    node.place.anchorMax = {1, 1};
    node.SetOffsets({x, y}, {x + width - screen.x, y + height - screen.y});
}

}  // namespace mapwright
