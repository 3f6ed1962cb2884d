#include "shell/ui/Hud.h"

#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Layouts.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/Badge.h"

namespace mapwright {

void AddHudRow(Container& scene, HudRow row) {
    AddStep(scene, Phase::StartLogic, anywhere, [&scene, row = std::move(row)](Hud& hud) { hud.Add(row, scene); });
}

void Hud::Add(const HudRow& row, Container& services) {
    constexpr std::string_view sides[] = {"TopRow", "LeftColumn", "RightColumn", "BottomBar"};
    auto& side = root_.Find(sides[static_cast<int>(row.side)]);
    auto& view = root_.GetStage().layouts.Build(row.layout, side, Birth::Inactive);
    auto comesLater = [&](const Item& item) { return item.side == &side && item.order > row.order; };
    view.SetIndex(view.Index() - static_cast<int>(std::ranges::count_if(items_, comesLater)));
    items_.push_back(
        {&view, &side, row.order, row.shown.Bind(services), row.usable.Bind(services), row.badge.Bind(services)});
    scope_.Add(anchors_.Add(view.name, view));
    if (auto click = row.click.Bind(services)) StartOnClick(scope_, {&view.Get<Button>()}, click);
}

void Hud::Refresh() {
    if (!root_.Active()) return;
    for (auto& item : items_) Show(item);
    // A side without rows takes no room, and the bottom bar hides nothing of the map then.
    for (auto& item : items_)
        item.side->SetActive(std::ranges::any_of(
            items_, [&](const Item& other) { return other.side == item.side && other.view->SwitchedOn(); }));
}

std::optional<Vec2> Hud::PointOf(std::string_view row) const {
    auto item = std::ranges::find(items_, row, [](const Item& own) -> std::string_view { return own.view->name; });
    if (item == items_.end()) return std::nullopt;
    return (item->view->SwitchedOn() ? item->view : item->side)->StageBounds().Center();
}

void Hud::Show(Item& item) {
    auto& view = *item.view;
    const bool isShown = !item.shown || item.shown();
    if (isShown && !view.SwitchedOn())
        Animate(view, view.place.scale, {0.5f, 0.5f}, {1, 1}, 0.3f, {.ease = Ease::OutBack});
    view.SetActive(isShown);
    if (!isShown) return;

    if (item.usable && item.usable() != view.interactable) {
        view.interactable = !view.interactable;
        if (auto* label = view.TryFind("Label")) label->alpha = view.interactable ? 1 : 0;
    }
    const auto badge = item.badge && view.interactable ? item.badge() : 0;
    if (badge == std::exchange(item.shownBadge, badge)) return;
    if (auto* count = std::get_if<int>(&badge))
        view.Find<Badge>("Badge").SetCount(*count);
    else
        view.Find<Badge>("Badge").SetActive(std::get<bool>(badge));
}

}  // namespace mapwright
