#include "shell/overlays/SectorLockUI.h"

#include <algorithm>
#include <utility>

#include "engine/data/Localization.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Visuals.h"
#include "services/core/ids/ResourceIds.h"
#include "services/core/ids/SoundIds.h"
#include "services/core/texts/NumberText.h"
#include "shell/overlays/BuildingPopup.h"
#include "shell/overlays/OverlaysTexts.h"
#include "shell/overlays/PointerService.h"
#include "shell/overlays/WorldSpaceUI.h"
#include "shell/ui/SecondTaps.h"

namespace mapwright {

namespace MapLocks = Constants::Localization::MapLocks;

namespace {

bool Overlap(const Rect& one, const Rect& other) {
    return one.x < other.x + other.width && other.x < one.x + one.width && one.y < other.y + other.height &&
           other.y < one.y + one.height;
}

}  // namespace

SectorLockUI::SectorLockUI(const Services& services) : services_(services) {}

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
        if (services_.sectors.GetSectorLock(panel.sector)) return false;
        panel.view->Remove();
        return true;
    });
    constexpr float smallestReadable = 0.8f;
    const float scale = std::max(services_.worldSpace.CalculateScale(), smallestReadable);
    for (auto& lock : services_.sectors.SectorLocks()) {
        auto& panel = PanelFor(lock.sector);
        panel.view->place.scale = Vec2{1, 1} * scale;
        if (auto state = StateOf(lock.sector); panel.shown != state) Fill(panel, state);
        Place(panel, services_.worldSpace.CalculatePosition(hexLayout.HexToPixel3(lock.hex)));
    }
}

void SectorLockUI::Redraw() {
    for (auto& panel : panels_) Fill(panel, panel.shown);
}

// Keeps the panel of the sector for sale whole and clear of the HUD. It is hidden while an open popup overlaps it, and
// when its place is out of sight: then a sign at the edge of the screen points there instead. Panels of other sectors
// are moved inwards only a little, and fade if that isn't enough.
void SectorLockUI::Place(Panel& panel, Vec2 point) {
    auto& view = *panel.view;
    view.place.position = KeepWhole(view, point);
    if (!panel.shown.isNext) {
        constexpr float readableBeyond = 45;
        view.alpha = std::clamp((readableBeyond - (view.place.position - point).Length()) / 10, 0.f, 1.f);
        return;
    }
    const Rect sight = PointerService::SightOf(services_.hud, services_.interface.sectorLocks.Size());
    view.alpha = 1;
    const Rect popup = services_.popup.View().StageBounds();
    const bool isCovered = services_.popup.Shown() && Overlap(popup, view.Find("Next").StageBounds());
    view.SetActive(sight.Contains(point) && !isCovered);

    // Once the popup closes, shrinks or moves away, the player may still be tapping where it was.
    const Vec2 finger = view.GetStage().input.Pointer();
    if (isCovered && popup.Contains(finger)) panel.tapOnPopup = finger;
    if (isCovered) return;
    const auto tap = std::exchange(panel.tapOnPopup, std::nullopt);
    if (tap && IsOnePlaceForThumbs(finger, *tap)) view.LifeScope().Start(IgnoreFurtherTaps(view));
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
    const Rect area = services_.hud.BetweenBars();
    auto keep = [](float value, float least, float most) { return std::max(least, std::min(value, most)); };
    point.y = keep(point.y, area.y - low.y, area.y + area.height - high.y);
    float left = area.x, right = area.x + area.width;
    for (auto& column : services_.hud.Columns()) {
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
    auto& view =
        services_.interface.sectorLocks.GetStage().layouts.Build("SectorLock", services_.interface.sectorLocks);
    view.place.anchorMin = view.place.anchorMax = {0, 0};
    for (auto* state : {"Waiting", "Next"})
        view.Find(state).Find<Text>("RegionLabel").SetKey(MapLocks::REGION_LOCK_LABEL, {fmt::to_string(sector)});
    view.LifeScope().Add(view.Find<Button>("UnlockButton").Clicked.Connect([this, sector] { OnUnlockClick(sector); }));
    return panels_.emplace_back(sector, view);
}

SectorLockUI::State SectorLockUI::StateOf(int sector) const {
    const bool isNext = services_.sectors.IsSectorAvailableToBuy(sector);
    return {.isNext = isNext,
            .needsHelp = !isNext && sector == services_.sectors.Current() + 1,
            .check = services_.unlock.Check(sector)};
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
    // Don't even try without enough coins: every attempt vibrates like a success.
    if (services_.unlock.Check(sector) == Refusal::NotEnoughCurrency) return ShowCoinsHint(PanelFor(sector));
    if (services_.unlock.TryUnlockSector(sector) == Refusal::None)
        services_.audio.Play(Constants::Sound::Buildings::ZONE_UNLOCK);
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
