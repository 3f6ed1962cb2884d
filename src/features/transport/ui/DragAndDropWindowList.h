#pragma once
#include "engine/device/Input.h"
#include "engine/widgets/Buttons.h"
#include "services/core/catalogues/ResourceSettingsProvider.h"
#include "services/core/resources/PriceAward.h"

namespace mapwright {

// Goods in a slot. If their list can scroll in the direction in which the finger moves, it scrolls; to drag the goods
// instead, the finger has to rest on them first.
class DraggableGoods : public Draggable {
public:
    using Draggable::Draggable;
    bool TakesDrags(Vec2 way) const override;
};

// One of the transport window's two grids: a slot for each kind of goods, and empty slots that fill the last row. A
// slot stays the same node for as long as its goods are listed, so a finger may hold it.
class DragAndDropWindowList {
public:
    struct Cell {
        ResourceId resource;
        Node* node;
    };

    DragAndDropWindowList(Node& view, const ResourceSettingsProvider& resources);

    // Kinds that aren't in `goods` lose their slots, and new ones get theirs at the end.
    void Show(const std::vector<PriceAward>& goods);
    void Clear();  // also scrolls to the top

    const std::vector<Cell>& Cells() const { return cells_; }
    const std::vector<Node*>& EmptyCells() const { return emptyCells_; }
    Node* Find(ResourceId resource) const;
    Node& AddOverlay() const { return addOverlay_; }  // active while goods may be dropped here

    Event<ResourceId> Clicked;
    Event<ResourceId, const TouchEvent&> Dragged;

private:
    Node& AddCell(ResourceId resource);
    void RecreateEmptyCells();

    Node &view_, &cell_, &emptyCell_, &addOverlay_;
    const ResourceSettingsProvider& resources_;
    std::vector<Cell> cells_;
    std::vector<Node*> emptyCells_;
};

}  // namespace mapwright
