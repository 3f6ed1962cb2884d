#include "shell/overlays/PointerService.h"

#include <algorithm>
#include <utility>

#include "engine/nodes/Canvas.h"
#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "shell/overlays/SectorLockUI.h"
#include "shell/overlays/TilesPricesUI.h"
#include "shell/ui/SecondTaps.h"

namespace mapwright {
namespace {

constexpr float offset = 15;  // between a sign's tip and the edge
constexpr int framesUntilAtRest = 8;

Rect Grown(Rect area, float by) { return {area.x - by, area.y - by, area.width + 2 * by, area.height + 2 * by}; }

}  // namespace

void PointerService::Tick() {
    FollowTargets();
    const auto& camera = services_.camera.MainCamera();
    const std::pair eye(camera.position, camera.size);
    framesAtRest_ = std::exchange(eye_, eye) == eye ? framesAtRest_ + 1 : 0;
    const Rect sight = SightOf(services_.hud, camera.screen);
    bool areObstaclesKnown = false;
    for (auto& pointer : pointers_) {
        auto& target = pointer.target;
        const Vec2 point = target ? PointOf(target->hex, pointer.kind.offsetFromBuildingCenter) : Vec2();
        const bool isNeeded = target && !sight.Contains(point) && MayShow(pointer);
        if (isNeeded && !std::exchange(areObstaclesKnown, true)) FindObstacles(sight);
        const auto place = isNeeded ? FindPlace(pointer, point) : std::nullopt;
        if (place)
            pointer.UpdatePosition(taken_.emplace_back(*place), point);
        else
            pointer.Hide();
    }
}

// Earlier signs of its kind go first, so that no sign replaces another.
bool PointerService::MayShow(const BasePointer& pointer) const {
    if (pointer.view.FindAbove<Canvas>()->IsLocked()) return false;
    int shown = 0;
    for (auto& other : pointers_) {
        if (&other == &pointer) break;
        shown += &other.kind == &pointer.kind && other.view.SwitchedOn();
    }
    return shown < pointer.kind.maxShown;
}

// A sign stays with its target, so that none changes under a finger or a lesson's hand.
void PointerService::FollowTargets() {
    targets_.clear();
    for (auto* source : sources_) source->AddSigns(targets_);
    for (auto& pointer : pointers_) {
        if (!pointer.target) continue;
        auto found = std::ranges::find_if(targets_, [&](auto& target) { return target.IsFor(*pointer.target); });
        if (found != targets_.end()) {
            pointer.target = *found;
            targets_.erase(found);
        } else {
            pointer.target.reset();
            pointer.Hide();
        }
    }
    for (auto& target : targets_) TryCreatePointer(target);
}

void PointerService::TryCreatePointer(const EdgeSign& target) {
    int count = 0;
    for (auto& pointer : pointers_) {
        if (&pointer.kind != target.kind) continue;
        if (!pointer.target) {
            pointer.target = target;
            return;
        }
        ++count;
    }
    if (count < target.kind->maxCount) CreatePointer(*target.kind).target = target;
}

BasePointer& PointerService::CreatePointer(const PointerKind& kind) {
    auto& pointer = pointers_.emplace_back(
        kind, kind.layer == PointerLayer::TopHud ? services_.interface.topHud : services_.interface.backHud);
    scope_.Add(services_.anchors.Add(pointer.view.name, pointer.view));
    scope_.Add(pointer.view.Get<Button>().Clicked.Connect([this, &pointer] {
        if (!pointer.target) return;
        // At the map's edge, the camera may hardly move, and a region's price comes to lie where the sign was.
        scope_.Start(IgnoreTapsUnderFinger(pointer.view.GetStage().Root()));
        scope_.Start(ReturnToMarker(*pointer.target));
    }));
    return pointer;
}

Vec2 PointerService::PointOf(FractionalHex hex, Vec3 offsetFromCenter) const {
    return services_.camera.MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex) - offsetFromCenter).point;
}

Rect PointerService::SightOf(const Hud& hud, Vec2 screen) {
    const float bottom = std::max(hud.FreeArea().y, 0.f);
    return {0, bottom, screen.x, screen.y - bottom};
}

Vec2 PointerService::NearestIn(Rect area, Vec2 point) {
    return {std::max(area.x, std::min(point.x, area.x + area.width)),
            std::max(area.y, std::min(point.y, area.y + area.height))};
}

void PointerService::FindObstacles(Rect sight) {
    buildingPlaces_.clear();
    taken_.clear();
    buttons_ = services_.hud.Columns();
    if (services_.popup.Shown()) buttons_.push_back(services_.popup.View().StageBounds());
    if (auto offer = services_.locks.OfferBounds()) buttons_.push_back(*offer);
    // While the map moves, nobody taps things on it, and signs that made way for them would jump around.
    if (framesAtRest_ < framesUntilAtRest) return;
    auto add = [&](std::vector<Vec2>& places, Hex hex) {
        if (const Vec2 point = PointOf(hex); sight.Contains(point)) places.push_back(point);
    };
    for (auto& building : services_.buildings.All())
        if (building.open && building.spawned && IsInteractable(building.Type())) add(buildingPlaces_, building.hex);
    for (Hex hex : services_.prices.PricedHexes()) add(taken_, hex);
    for (auto& tile : services_.map.Tiles())
        if (std::ranges::any_of(services_.pickups, [&](auto* each) { return each->Contains(tile.hex); }))
            add(taken_, tile.hex);
}

// Finds a place at the edge, as near to the target as possible without lying on a button, a price or another sign. A
// sign that is already visible stays where it is until its target moves too far away.
std::optional<Vec2> PointerService::FindPlace(const BasePointer& pointer, Vec2 point) const {
    constexpr float room = 135, step = 30, leash = 200, pull = 3;
    const Rect bounds = Grown(services_.hud.BetweenBars(), -(BasePointer::reach * pointer.kind.size + offset));
    const float farthest = bounds.width / 2;  // never at the other side
    auto isClearOf = [](const std::vector<Vec2>& places, Vec2 place) {
        return std::ranges::none_of(places, [&](Vec2 other) { return (other - place).Length() < room; });
    };
    auto isFree = [&](Vec2 place) {
        return std::ranges::none_of(buttons_,
                                    [&](Rect button) { return Grown(button, BasePointer::radius).Contains(place); }) &&
               isClearOf(taken_, place);
    };
    const Vec2 nearest = NearestIn(bounds, point);
    const bool isShown = pointer.view.SwitchedOn();
    auto cost = [&](Vec2 place) {
        const float way = (place - nearest).Length();
        return isShown ? pull * std::max(way - leash, 0.f) + (place - pointer.view.place.position).Length() : way;
    };
    std::optional<Vec2> clear, covering;
    auto consider = [&](Vec2 place) {
        auto isBetter = [&](const std::optional<Vec2>& found) { return !found || cost(place) < cost(*found); };
        if ((place - nearest).Length() >= farthest || !isBetter(clear) || !isFree(place)) return;
        if (isClearOf(buildingPlaces_, place))
            clear = place;
        else if (isBetter(covering))
            covering = place;
    };
    consider(nearest);
    if (clear && !isShown) return clear;
    for (float along = 0; along <= bounds.width; along += step)
        for (float y : {bounds.y, bounds.y + bounds.height}) consider({bounds.x + along, y});
    for (float along = 0; along <= bounds.height; along += step)
        for (float x : {bounds.x, bounds.x + bounds.width}) consider({x, bounds.y + along});
    return clear ? clear : covering;
}

Flow<> PointerService::ReturnToMarker(EdgeSign target) {
    services_.popups.CloseAll();
    auto move = services_.camera.MoveCameraToHexTween(target.hex, target.kind->timeReturn);
    if (target.kind->arrival == PointerArrival::Look) co_return;
    auto touched = services_.input.FingerDown.Connect([move, sign = services_.input.Pointer()](auto& finger) mutable {
        if (!IsOnePlaceForThumbs(finger.start, sign)) move.Stop();
    });
    if (!co_await move) co_return;
    services_.popups.ShowPopupForBuilding(*target.building);
    // At the map's edge, the popup's buttons may come to lie where the sign was.
    co_await IgnoreTapsUnderFinger(services_.popup.View());
}

}  // namespace mapwright
