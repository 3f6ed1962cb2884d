#include "shell/overlays/SectorLockUI.h"

#include <algorithm>

#include "engine/data/Localization.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Visuals.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/texts/NumberText.h"
#include "shell/overlays/OverlaysTexts.h"
#include "shell/overlays/PointerService.h"
#include "shell/overlays/WorldSpaceUI.h"

namespace mapwright {

namespace MapLocks = Constants::Localization::MapLocks;

SectorLockUI::SectorLockUI(UiHierarchyProvider& interface, const Hud& hud, const WorldSpaceUI& worldSpace,
                           const MapSectors& sectors, TryUnlockSectorCommand& unlock, IAudioService& audio)
    : node_(interface.sectorLocks),
      hud_(hud),
      worldSpace_(worldSpace),
      sectors_(sectors),
      unlock_(unlock),
      audio_(audio) {}

Node* SectorLockUI::PanelOf(int sector) const {
    auto panel = std::ranges::find(panels_, sector, &Panel::sector);
    return panel == panels_.end() ? nullptr : panel->view.Get();
}

std::optional<Rect> SectorLockUI::OfferBounds() const {
    auto offer = std::ranges::find_if(panels_, [](auto& panel) { return panel.shown.isNext && panel.view->Active(); });
    if (offer == panels_.end()) return std::nullopt;
    return offer->view->Find("Next").StageBounds();
}

void SectorLockUI::Tick() {
    std::erase_if(panels_, [&](Panel& panel) {
        if (sectors_.GetSectorLock(panel.sector)) return false;
        panel.view->Remove();
        return true;
    });
    constexpr float smallestReadable = 0.8f;
    const float scale = std::max(worldSpace_.CalculateScale(), smallestReadable);
    for (auto& lock : sectors_.SectorLocks()) {
        auto& panel = PanelFor(lock.sector);
        panel.view->place.scale = Vec2{1, 1} * scale;
        if (auto state = StateOf(lock.sector); panel.shown != state) Fill(panel, state);
        Place(panel, worldSpace_.CalculatePosition(hexLayout.HexToPixel3(lock.hex)));
    }
}

void SectorLockUI::Redraw() {
    for (auto& panel : panels_) Fill(panel, panel.shown);
}

// What is in sight is shown whole and clear of the HUD. What is for sale shows out of sight by the sign that leads
// there; never by both.
void SectorLockUI::Place(Panel& panel, Vec2 point) {
    auto& view = *panel.view;
    const Rect sight = PointerService::SightOf(hud_, node_.Size());
    const Vec2 edge = PointerService::NearestIn(sight, point);
    // Beyond the edge it catches up with its place, and is gone before it gets under the icons.
    constexpr float seenBeyond = 60;
    view.place.position = KeepWhole(view, edge) + (point - edge) * 2;
    view.alpha = std::max(0.f, 1 - (point - edge).Length() / seenBeyond);
    if (panel.shown.isNext) view.SetActive(sight.Contains(point));
}

Vec2 SectorLockUI::KeepWhole(Node& sign, Vec2 point) const {
    constexpr float margin = 20;
    Vec2 low, high;  // how far the sign reaches from its point
    for (auto* part : {"Next", "Waiting", "HelpText"}) {
        auto& own = sign.Find(part);
        if (!own.SwitchedOn()) continue;
        const Rect bounds = own.StageBounds();
        const Vec2 corner = Vec2{bounds.x, bounds.y} - sign.StagePoint();
        low = {std::min(low.x, corner.x - margin), std::min(low.y, corner.y - margin)};
        high = {std::max(high.x, corner.x + bounds.width + margin),
                std::max(high.y, corner.y + bounds.height + margin)};
    }
    const Rect area = hud_.BetweenBars();
    auto keep = [](float value, float least, float most) { return std::max(least, std::min(value, most)); };
    point.y = keep(point.y, area.y - low.y, area.y + area.height - high.y);
    float left = area.x, right = area.x + area.width;
    for (auto& column : hud_.Columns()) {
        if (column.y > point.y + high.y || column.y + column.height < point.y + low.y) continue;
        if (column.Center().x < area.Center().x)
            left = column.x + column.width;
        else
            right = column.x;
    }
    point.x = keep(point.x, left - low.x, right - high.x);
    return point;
}

SectorLockUI::Panel& SectorLockUI::PanelFor(int sector) {
    auto found = std::ranges::find(panels_, sector, &Panel::sector);
    if (found != panels_.end()) return *found;
    auto& view = node_.GetStage().layouts.Build("SectorLock", node_);
    view.place.anchorMin = view.place.anchorMax = {0, 0};
    for (auto* state : {"Waiting", "Next"})
        view.Find(state).Find<Text>("RegionLabel").SetKey(MapLocks::REGION_LOCK_LABEL, {fmt::to_string(sector)});
    view.LifeScope().Add(view.Find<Button>("UnlockButton").Clicked.Connect([this, sector] { OnUnlockClick(sector); }));
    return panels_.emplace_back(sector, view);
}

SectorLockUI::State SectorLockUI::StateOf(int sector) const {
    const bool isNext = sectors_.IsSectorAvailableToBuy(sector);
    return {.isNext = isNext, .needsHelp = !isNext && sector == sectors_.Current() + 1, .check = unlock_.Check(sector)};
}

void SectorLockUI::Fill(Panel& panel, const State& state) {
    panel.shown = state;
    auto& view = *panel.view;
    view.Find("Next").SetActive(state.isNext);
    view.Find("Waiting").SetActive(!state.isNext);
    view.Find("HelpText").SetActive(state.needsHelp);
    view.Find<Text>("PriceText")
        .Set(fmt::format("{}\n{} {}", Localized(MapLocks::UNLOCK_KEY), ToKFormat(state.check.price.amount),
                         Constants::Icons::COIN));
    view.Find("UnlockButton").Get<Shape>().muted = state.check != Refusal::None;
    if (state.isNext) view.MoveToFront();
}

void SectorLockUI::OnUnlockClick(int sector) {
    // Who can't pay hasn't tried, and feels no success.
    if (unlock_.Check(sector) == Refusal::NotEnoughCurrency) return ShowCoinsHint(PanelFor(sector));
    if (unlock_.TryUnlockSector(sector) == Refusal::None) audio_.Play(Constants::Sound::Buildings::ZONE_UNLOCK);
}

void SectorLockUI::ShowCoinsHint(Panel& panel) {
    panel.hint.Stop();
    auto& hint = panel.view->Find("HintCoins");
    auto grow =
        Animate(hint, hint.place.scale, {1, 1}, {1.1f, 1.1f}, 0.1f, {.cycles = 2, .repeat = Repeat::BackAndForth});
    panel.hint =
        Sequence().Then(Animate(hint, hint.alpha, 1, 0.5f)).Then(grow).Then(Animate(hint, hint.alpha, 0, 0.5f));
}

}  // namespace mapwright
