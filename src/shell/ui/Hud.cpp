#include "shell/ui/Hud.h"

#include "engine/device/Input.h"
#include "engine/nodes/Canvas.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Groups.h"
#include "engine/widgets/Layouts.h"
#include "services/core/lifecycle/Lifecycle.h"
#include "shell/ui/Badge.h"
#include "shell/ui/GreyButton.h"
#include "shell/ui/HintPopupService.h"

namespace mapwright {
namespace {

constexpr float bannerHeight = 144;
constexpr float columnScale = 0.88f;  // kept small, since the columns cover the map
constexpr float sideMargin = 20, currencyBarsWidth = 660;

bool HasShownRow(const Node& side) {
    return std::ranges::any_of(side.Children(), [](auto& row) { return row->SwitchedOn() && !row->ignoresLayout; });
}

void ShrinkToFit(Node& side, Axis axis, float room, float largest = 1) {
    const float length = Along(axis, side.Size());
    const float scale = length * largest > room && room > 0 ? room / length : largest;
    side.place.scale = {scale, scale};
}

}  // namespace

void AddHudRow(Container& scene, HudRow row) {
    AddStep(scene, Phase::StartLogic, anywhere,
            [&scene, row = std::move(row)](Hud& hud, HintPopupService& hints, Scope& scope) {
                auto& view = hud.Add(row, scene);
                if (auto* button = view.TryGet<Button>()) scope.Add(AnswerWhileGrey(*button, hints));
            });
}

Hud::Hud(UiHierarchyProvider& interface, Anchors& anchors, Scope& scene)
    : root_(interface.hud),
      middle_(root_.Find("Columns")),
      sides_{&root_.Find("TopRow"), &root_.Find("LeftColumn"), &root_.Find("RightColumn"), &root_.Find("AboveBar"),
             &root_.Find("BottomBar")},
      anchors_(anchors),
      scope_(scene) {}

Node& Hud::Add(const HudRow& row, Container& services) {
    auto& side = Side(row.side);
    auto& view = root_.GetStage().layouts.Build(row.layout, side, Birth::Inactive);
    auto comesLater = [&](const Item& item) { return item.side == &side && item.order > row.order; };
    view.SetIndex(view.Index() - static_cast<int>(std::ranges::count_if(items_, comesLater)));
    items_.push_back({&view, &side, row.order, row.waitsForGuide, row.shown.Bind(services), row.usable.Bind(services),
                      row.badge.Bind(services)});
    scope_.Add(anchors_.Add(view.name, view));
    if (auto click = row.click.Bind(services)) StartOnClick(scope_, {&view.Get<Button>()}, click);
    return view;
}

void Hud::Refresh() {
    if (!root_.Active()) return;
    FadeWhileLocked();
    for (auto& item : items_) Show(item);
    hasStarted_ = !items_.empty();  // until the features have added their rows, there is nothing to see
    // Hides sides without rows, so that they take no room and an empty bottom bar doesn't cover the map.
    for (auto* side : sides_) side->SetActive(HasShownRow(*side));
    const Vec2 room = middle_.Size();
    ShrinkToFit(Side(HudSide::Top), Axis::Horizontal, room.x - currencyBarsWidth - sideMargin);
    ShrinkToFit(Side(HudSide::Left), Axis::Vertical, room.y, columnScale);
    ShrinkToFit(Side(HudSide::Right), Axis::Vertical, room.y, columnScale);
    ShrinkToFit(Side(HudSide::AboveBar), Axis::Horizontal, room.x - 2 * sideMargin);
}

Connection Hud::SetButtonActive(std::string_view row, HudRowState state) {
    return forced_.Connect([row = std::string(row), state](std::string_view asked, HudRowState& shown) {
        if (asked == row) shown = state;
    });
}

void Hud::SetAdMarginActive(bool isActive) {
    middle_.Parent()->Get<Column>().padding.bottom = isActive ? bannerHeight : 0;
}

Rect Hud::FreeArea() const {
    auto area = middle_.StageBounds();
    auto widthOf = [](const Node& column) { return column.SwitchedOn() ? column.StageBounds().width + sideMargin : 0; };
    const float left = widthOf(Side(HudSide::Left));
    area.x += left;
    area.width -= left + widthOf(Side(HudSide::Right));
    return area;
}

std::vector<Rect> Hud::Columns() const {
    std::vector<Rect> columns;
    for (auto side : {HudSide::Left, HudSide::Right})
        if (Side(side).SwitchedOn()) columns.push_back(Side(side).StageBounds());
    return columns;
}

// While a lesson has locked the HUD, its rows look faint, since they don't respond.
void Hud::FadeWhileLocked() {
    constexpr float faint = 0.4f, partPerFrame = 0.15f;
    alpha_ += ((root_.Get<Canvas>().IsDead() ? faint : 1) - alpha_) * partPerFrame;
    for (auto* side : sides_)
        for (auto& row : side->Children())
            if (!row->ignoresLayout) row->alpha = alpha_;
}

std::optional<Vec2> Hud::PointOf(std::string_view row) const {
    auto item = std::ranges::find(items_, row, [](const Item& own) -> std::string_view { return own.view->name; });
    if (item == items_.end()) return std::nullopt;
    return (item->view->SwitchedOn() ? item->view : item->side)->StageBounds().Center();
}

HudRowState Hud::StateOf(const Item& item) {
    const bool isHeld = IsLockedByGuide && item.waitsForGuide;
    const bool isShown = isHeld ? item.view->SwitchedOn() : !item.shown || item.shown();
    auto state = HudRowState::Hidden;
    if (isShown) state = !item.usable || item.usable() ? HudRowState::Usable : HudRowState::Grey;
    forced_.Raise(item.view->name, state);
    return state;
}

void Hud::Show(Item& item) {
    auto& view = *item.view;
    const auto state = StateOf(item);
    const bool isUsable = state == HudRowState::Usable;
    if (state > std::exchange(item.state, state)) PlayArrival(view);
    view.SetActive(state != HudRowState::Hidden);
    if (state == HudRowState::Hidden) return;

    if (std::exchange(view.interactable, isUsable) != isUsable)
        if (auto* label = view.TryFind("Label")) label->alpha = isUsable ? 1 : 0;
    const auto badge = item.badge && isUsable ? item.badge() : 0;
    if (badge == std::exchange(item.shownBadge, badge)) return;
    if (auto* count = std::get_if<int>(&badge))
        view.Find<Badge>("Badge").SetCount(*count);
    else
        view.Find<Badge>("Badge").SetActive(std::get<bool>(badge));
}

void Hud::PlayArrival(Node& row) const {
    if (!hasStarted_) return;
    Animate(row, row.place.scale, {0.5f, 0.5f}, {1, 1}, 0.3f, {.ease = Ease::OutBack});
    auto& sparkles = row.GetStage().layouts.Build("HudSparkles", row);
    Animate(sparkles, sparkles.alpha, 0, 0.3f, {.delay = 0.9f}).OnComplete([&sparkles] { sparkles.Remove(); });
}

}  // namespace mapwright
