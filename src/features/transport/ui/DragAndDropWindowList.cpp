#include "features/transport/ui/DragAndDropWindowList.h"

#include "shell/ui/WindowKit.h"

namespace mapwright {

bool DraggableGoods::TakesDrags(Vec2 way) const {
    constexpr float secondsToRest = 0.25f;
    if (!Draggable::TakesDrags(way)) return false;
    auto* scroll = node.FindAbove<ScrollView>();
    if (!scroll || !scroll->TakesDrags(way)) return true;

    const float offset = scroll->Offset().y;
    const bool canScroll = way.y > 0 ? offset < scroll->LastOffset().y : way.y < 0 && offset > 0;
    const auto hasRested = [way](const Finger& finger) {
        return finger.Way() == way && finger.seconds >= secondsToRest;
    };
    return !canScroll || std::ranges::any_of(node.GetStage().input.Fingers(), hasRested);
}

DragAndDropWindowList::DragAndDropWindowList(Node& view, const ResourceSettingsProvider& resources)
    : view_(view),
      cell_(view.Find("CellModel")),
      emptyCell_(view.Find("EmptyCellModel")),
      addOverlay_(view.Find("AddOverlay")),
      resources_(resources) {}

Node* DragAndDropWindowList::Find(ResourceId resource) const {
    auto found = std::ranges::find(cells_, resource, &Cell::resource);
    return found == cells_.end() ? nullptr : found->node;
}

void DragAndDropWindowList::Clear() {
    Show({});
    view_.Find<ScrollView>("Scroll").SetOffset({});
}

void DragAndDropWindowList::Show(const std::vector<PriceAward>& goods) {
    std::erase_if(cells_, [&](const Cell& cell) {
        const bool isGone = std::ranges::count(goods, cell.resource, &PriceAward::currency) == 0;
        if (isGone) cell.node->Remove();
        return isGone;
    });
    for (auto& [resource, amount] : goods) {
        auto* cell = Find(resource);
        (cell ? *cell : AddCell(resource)).Find<Text>("Count").Set(ToKFormat(amount));
    }
    RecreateEmptyCells();
}

Node& DragAndDropWindowList::AddCell(ResourceId resource) {
    auto& cell = view_.GetStage().layouts.Copy(cell_);
    cell.name = "Cell";
    cell.SetIndex(static_cast<int>(cells_.size()));
    if (auto* type = resources_.TryGetResourceType(resource)) cell.Find<Image>("Icon").Set(type->icon);
    cell.LifeScope().Add(cell.Get<Button>().Clicked.Connect([=, this] { Clicked.Raise(resource); }));
    cell.LifeScope().Add(cell.Get<DraggableGoods>().Dragged.Connect(
        [=, this](const TouchEvent& touch) { Dragged.Raise(resource, touch); }));
    cells_.push_back({resource, &cell});
    return cell;
}

// A single empty slot wouldn't look like room for more.
void DragAndDropWindowList::RecreateEmptyCells() {
    constexpr std::size_t columns = 6;
    std::size_t count = columns - cells_.size() % columns;
    if (count == 1) count += columns;
    for (; emptyCells_.size() > count; emptyCells_.pop_back()) emptyCells_.back()->Remove();
    while (emptyCells_.size() < count) {
        auto& cell = *emptyCells_.emplace_back(&view_.GetStage().layouts.Copy(emptyCell_));
        cell.name = "EmptyCell";
        cell.MoveToFront();
    }
}

}  // namespace mapwright
