#pragma once
// Lists. The layout describes one row, in a Column, Row or Grid. That node stays hidden, and the rows are copies of it.
//
//     FillList(node.Find("Offer"), shop_.Offers(), [this](Node& row, const Offer& offer) {
//         row.Find<Text>("Name").SetKey(offer.nameKey);
//         StartOnClick(row.LifeScope(), {&row.Find<Button>("Info")}, [this, id = offer.id] { return Explain(id); });
//     });
//
// The function may take the row's index as a third parameter. Every row is built anew from the layout: nothing remains
// of what was set on an earlier row or connected to it. A row's `LifeScope()` ends with the next fill, so start a flow
// that must survive that, like a purchase that waits for an answer, in a scope of the window.
//
// A list may be filled again at any time, even by a click on one of its rows. It keeps its place in a ScrollView
// ("Styles/List"), and a finger on an old row continues on the new one.
#include <ranges>

#include "engine/nodes/Node.h"

namespace mapwright {

// The list, as a component of the hidden row.
class RowList : public Component {
public:
    using Show = std::function<void(Node& row, int index)>;
    using Component::Component;
    static RowList& Of(Node& original);

    void Fill(int count, const Show& show);
    void FillLong(int count, Show show);

    int Count() const { return static_cast<int>(places_.size()); }
    // Returns a row, to scroll to it or point at it. In a long list, this is the row's place, which exists even while
    // the row is out of sight.
    Node& At(int index) const { return *places_.at(index); }

private:
    void Replace(Node& old, Node& successor);
    void AddPlace();
    void BuildRowAt(int index);
    void KeepRowsInSight();

    std::vector<Node*> places_;
    Show show_;
    Connection watching_;
};

namespace list_detail {
template <class Function, class Item>
void Show(Function& show, Node& row, Item&& item, int index) {
    if constexpr (std::invocable<Function, Node&, Item, int>)
        show(row, std::forward<Item>(item), index);
    else
        show(row, std::forward<Item>(item));
}
}  // namespace list_detail

template <std::ranges::forward_range Items, class Function>
RowList& FillList(Node& original, Items&& items, Function show) {
    auto& list = RowList::Of(original);
    auto next = std::ranges::begin(items);
    list.Fill(static_cast<int>(std::ranges::distance(items)),
              [&](Node& row, int index) { list_detail::Show(show, row, *next++, index); });
    return list;
}

// For many rows of one fixed size in a ScrollView. Only rows in sight exist: a row is made and shown when it comes
// near, at the end of a step, and removed when it is out of sight. The items and the function are kept for that.
template <class Item, class Function>
RowList& FillLongList(Node& original, std::vector<Item> items, Function show) {
    auto& list = RowList::Of(original);
    auto kept = std::make_shared<const std::vector<Item>>(std::move(items));
    list.FillLong(static_cast<int>(kept->size()), [kept, show = std::move(show)](Node& row, int index) {
        list_detail::Show(show, row, (*kept)[index], index);
    });
    return list;
}

}  // namespace mapwright
