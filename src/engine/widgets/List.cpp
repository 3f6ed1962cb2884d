#include "engine/widgets/List.h"

#include "engine/flow/Loop.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/ScrollView.h"

namespace mapwright {
namespace {

// Hides an old row, which stays only until its successor is complete and can take over the fingers.
void Retire(Node& row) {
    row.SetActive(false);
    row.LifeScope().End();
}

}  // namespace

RowList& RowList::Of(Node& original) {
    original.SetActive(false);
    auto* list = original.TryGet<RowList>();
    return list ? *list : original.Add<RowList>();
}

void RowList::Fill(int count, const Show& show) {
    show_ = nullptr;
    watching_.Close();
    const auto old = std::exchange(places_, {});
    for (auto* row : old) Retire(*row);
    for (int index = 0; index < count; ++index) {
        auto& row = node.GetStage().layouts.Copy(node);
        row.SetIndex(node.Index() + 1 + index);
        places_.push_back(&row);
    }
    const auto rows = places_;  // showing one may fill the list again
    for (int index = 0; index < count && !rows[index]->Removed(); ++index) show(*rows[index], index);
    for (std::size_t i = 0; i < old.size(); ++i) Replace(*old[i], i < places_.size() ? *places_[i] : *node.Parent());
}

void RowList::FillLong(int count, Show show) {
    if (!show_) Fill(0, {});
    show_ = std::move(show);
    for (; Count() > count; places_.pop_back()) Replace(*places_.back(), *node.Parent());
    while (Count() < count) AddPlace();
    for (int index = 0; index < Count(); ++index)
        if (!At(index).Children().empty()) BuildRowAt(index);
    watching_ = Loop::Current().On(StepPhase::Layout, [this] { KeepRowsInSight(); });
}

void RowList::Replace(Node& old, Node& successor) {
    node.GetStage().HandOverFingers(old, successor);
    old.Remove();
}

void RowList::AddPlace() {
    auto& place = node.Parent()->AddChild(node.name);
    place.SetIndex(node.Index() + 1 + Count());
    place.place = node.place;
    place.width = node.width;
    place.height = node.height;
    places_.push_back(&place);
}

void RowList::BuildRowAt(int index) {
    auto& place = At(index);
    auto* old = place.Children().empty() ? nullptr : place.Children().back().get();
    if (old) Retire(*old);
    auto& row = node.GetStage().layouts.Copy(node, Birth::Active, &place);
    row.name = "Row";
    row.place = {.anchorMin = {0, 0}, .anchorMax = {1, 1}};
    const auto show = show_;  // it may fill the list again
    show(row, index);
    if (old) Replace(*old, row);
    place.LayOut();
}

// Runs after the stage has been laid out.
void RowList::KeepRowsInSight() {
    auto* view = node.Removed() ? nullptr : node.FindAbove<ScrollView>();
    if (!view || !node.Parent()->Active()) return;
    constexpr float margin = 40;  // for parts that stick out of a row
    const auto window = view->node.LocalRect();
    const auto toView = view->node.ToStage().Inverse() * node.Parent()->ToStage();
    for (int index = 0; index < Count(); ++index) {
        auto& place = At(index);
        const auto way = (toView * place.ToParent()).Apply(place.LocalRect().Center()) - window.Center();
        const auto reach = (view->node.Size() + place.Size()) / 2 + Vec2{margin, margin};
        const bool isInSight = std::abs(way.x) < reach.x && std::abs(way.y) < reach.y;
        if (isInSight && place.Children().empty()) BuildRowAt(index);
        if (!isInSight && !place.Children().empty()) Replace(*place.Children().front(), place);
    }
}

}  // namespace mapwright
