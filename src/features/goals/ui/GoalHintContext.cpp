#include "features/goals/ui/GoalHintContext.h"

#include "engine/base/Log.h"
#include "services/core/ids/ContentNames.h"
#include "shell/overlays/PopupsController.h"
#include "shell/overlays/SectorLockUI.h"
#include "world/map/MapRules.h"

namespace mapwright {
namespace {

constexpr HandOptions untilNextTouch{.destroyOnTap = true};
constexpr std::string_view REPAIR_BUILDING_BUTTON = "repair_building_button";

}  // namespace

Flow<> GoalHintContext::Pause() { co_await Seconds(0.15f); }

Flow<> GoalHintContext::MoveTo(FractionalHex hex) { co_await services_.camera.ForceMoveCameraToHexTween(hex); }

Flow<> GoalHintContext::MoveToSectorLock(int sector) {
    if (auto* lock = services_.sectors.GetSectorLock(sector))
        co_await MoveTo(lock->hex);
    else
        Log::Error("GoalHintContext", "Cant find SectorLockUI for sector {}!", sector);
}

void GoalHintContext::TapHand(Hex hex) { hand_ = services_.hands.ShowTapHandOnHex(hex, untilNextTouch); }

void GoalHintContext::TapHand(const Node& target) {
    hand_ = services_.hands.ShowTapHandOnScreen(target, untilNextTouch);
}

void GoalHintContext::TapHand(std::string_view anchor, float rotation) {
    const auto target = services_.anchors.Find(anchor);
    if (!target) return;
    TapHand(*target);
    if (auto* view = hand_.View()) view->place.rotation = rotation;
}

void GoalHintContext::TapHandOnSectorLock(int sector) {
    auto* panel = services_.locks ? services_.locks->PanelOf(sector) : nullptr;
    if (!panel) return;
    if (services_.sectors.IsSectorAvailableToBuy(sector)) return TapHand(panel->Find("UnlockButton"));
    TapHand(*panel);
    hand_.View()->place.rotation = 180;  // from above, since the text below says what has to be done first
}

Flow<> GoalHintContext::PointAt(Hex hex) {
    auto* tile = services_.map.Find(hex);
    if (tile && tile->locked) co_return co_await PointAtSectorLock(tile->sector);
    if (tile && !services_.rules.IsOwnedByPlayer(*tile) && !tile->allowOpen) hex = NextHexTo(hex);
    co_await MoveTo(hex);
    TapHand(hex);
}

Flow<> GoalHintContext::PointAt(const Building* building) {
    if (building) co_await PointAt(building->hex);
}

// The nearest hex that the player can open now. On the event's map it may belong to a rival.
Hex GoalHintContext::NextHexTo(Hex hex) const {
    std::optional<Hex> nearest;
    for (auto& tile : services_.map.Tiles())
        if (tile.allowOpen && (!nearest || tile.hex.Distance(hex) < nearest->Distance(hex))) nearest = tile.hex;
    return nearest.value_or(hex);
}

Flow<> GoalHintContext::PointAtSectorLock(int sector) {
    sector = std::min(sector, services_.sectors.Current() + 1);  // regions are sold one after another
    co_await MoveToSectorLock(sector);
    TapHandOnSectorLock(sector);
}

Flow<> GoalHintContext::PointAtConnection(Hex from, Hex to) {
    co_await MoveTo(FractionalHex(from + to) / 2);
    hand_ = services_.hands.ShowConnectionHand(from, to, untilNextTouch);
}

Flow<> GoalHintContext::OpenPopup(Building& building) {
    co_await MoveTo(building.hex);
    services_.popups.ShowPopupForBuilding(building);
}

Flow<> GoalHintContext::OpenPopupAndPoint(Building& building) {
    co_await OpenPopup(building);
    co_await Pause();
    TapHand(building.isDamaged ? REPAIR_BUILDING_BUTTON : Constants::GoalsHints::UPGRADE_BUILDING_BUTTON);
}

}  // namespace mapwright
