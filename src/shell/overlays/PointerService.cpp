#include "shell/overlays/PointerService.h"

#include <algorithm>

#include "engine/widgets/Buttons.h"

namespace mapwright {
namespace {

constexpr float offset = 15;  // between a sign's tip and the edge

Rect Grown(Rect area, float by) { return {area.x - by, area.y - by, area.width + 2 * by, area.height + 2 * by}; }

Vec2 NearestIn(Rect area, Vec2 point) {
    return {std::max(area.x, std::min(point.x, area.x + area.width)),
            std::max(area.y, std::min(point.y, area.y + area.height))};
}

}  // namespace

PointerService::PointerService(UiHierarchyProvider& interface, const Hud& hud, Anchors& anchors, DragCamera& camera,
                               Input& input, const Buildings& buildings, PopupsController& popups,
                               const BuildingPopup& popup)
    : interface_(interface),
      hud_(hud),
      anchors_(anchors),
      camera_(camera),
      input_(input),
      buildings_(buildings),
      popups_(popups),
      popup_(popup) {}

void PointerService::Tick() {
    FollowTargets();
    taken_.clear();
    const Rect sight = SightOf(hud_, camera_.MainCamera().screen);
    for (auto& pointer : pointers_) {
        auto& target = pointer.target;
        const Vec2 point = target ? PointOf(target->hex, pointer.kind.offsetFromBuildingCenter) : Vec2();
        if (!target || sight.Contains(point)) {
            pointer.Hide();
            continue;
        }
        if (taken_.empty()) FindObstacles(sight);
        pointer.UpdatePosition(taken_.emplace_back(FindPlace(point)), point);
    }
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
    auto& pointer =
        pointers_.emplace_back(kind, kind.layer == PointerLayer::TopHud ? interface_.topHud : interface_.backHud);
    scope_.Add(anchors_.Add(pointer.view.name, pointer.view));
    scope_.Add(pointer.view.Get<Button>().Clicked.Connect([this, &pointer] {
        if (pointer.target) scope_.Start(ReturnToMarker(*pointer.target));
    }));
    return pointer;
}

Vec2 PointerService::PointOf(FractionalHex hex, Vec3 offsetFromCenter) const {
    return camera_.MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex) - offsetFromCenter).point;
}

Rect PointerService::SightOf(const Hud& hud, Vec2 screen) {
    const float bottom = std::max(hud.FreeArea().y, 0.f);
    return {0, bottom, screen.x, screen.y - bottom};
}

void PointerService::FindObstacles(Rect sight) {
    for (auto& building : buildings_.All())
        if (building.open && building.spawned && IsInteractable(building.Type()))
            if (const Vec2 point = PointOf(building.hex); sight.Contains(point)) taken_.push_back(point);
}

// At the edge, as near to its target as it gets without lying on a building, the popup or another sign.
Vec2 PointerService::FindPlace(Vec2 point) const {
    constexpr float step = 30, farthest = 600, room = 135;
    const Rect bounds = Grown(hud_.FreeArea(), -(BasePointer::reach + offset));
    const Rect popup = popup_.Shown() ? Grown(popup_.View().StageBounds(), room / 2) : Rect();
    auto isFree = [&](Vec2 place) {
        return !popup.Contains(place) &&
               std::ranges::none_of(taken_, [&](Vec2 other) { return (other - place).Length() < room; });
    };
    const Vec2 nearest = NearestIn(bounds, point);
    const Vec2 along = nearest.x != point.x ? Vec2{0, 1} : Vec2{1, 0};
    for (float way = 0; way <= farthest; way += step)
        for (float shift : {way, -way})
            if (const Vec2 place = NearestIn(bounds, nearest + along * shift); isFree(place)) return place;
    return nearest;
}

Flow<> PointerService::ReturnToMarker(EdgeSign target) {
    popups_.CloseAll();
    auto move = camera_.MoveCameraToHexTween(target.hex, target.kind->timeReturn);
    if (target.kind->arrival == PointerArrival::Look) co_return;
    auto touched = input_.FingerDown.Connect([move]() mutable { move.Stop(); });
    if (co_await move) popups_.ShowPopupForBuilding(*target.building);
}

}  // namespace mapwright
