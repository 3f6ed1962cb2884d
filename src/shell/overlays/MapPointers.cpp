#include "shell/overlays/MapPointers.h"

#include <algorithm>

#include "engine/nodes/Stage.h"
#include "engine/widgets/Buttons.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Visuals.h"

namespace mapwright {
namespace {

constexpr float margin = 90;

}  // namespace

// Those beyond the edge of the screen.
void MapPointers::FindTargets() {
    targets_.clear();
    for (auto* source : sources_) source->AddSigns(targets_);
    const auto size = camera_.MainCamera().screen;
    std::erase_if(targets_, [&](auto& target) { return Rect{0, 0, size.x, size.y}.Contains(PointOf(target.hex)); });
}

Vec2 MapPointers::PointOf(FractionalHex hex) const {
    return camera_.MainCamera().WorldToScreen(hexLayout.HexToPixel3(hex)).point;
}

void MapPointers::Tick() {
    FindTargets();
    if (!targets_.empty()) FindBuildings();
    while (signs_.size() < targets_.size()) AddSign();
    for (std::size_t i = 0; i < signs_.size(); ++i) {
        const bool isNew = !signs_[i]->Active();
        signs_[i]->SetActive(i < targets_.size());
        if (i < targets_.size()) Place(i, isNew);
    }
}

void MapPointers::FindBuildings() {
    taken_.clear();
    for (auto& building : buildings_.All())
        if (building.open && building.spawned && IsInteractable(building.Type()))
            taken_.push_back(PointOf(building.hex));
}

void MapPointers::AddSign() {
    auto& sign = node_.GetStage().layouts.Build("MapPointer", node_, Birth::Inactive);
    StartOnClick(sign.LifeScope(), {&sign.Get<Button>()}, [this, i = signs_.size()] { return GoTo(targets_.at(i)); });
    signs_.push_back(&sign);
}

void MapPointers::Place(std::size_t index, bool isNew) {
    auto& sign = *signs_[index];
    auto& place = sign.place.position;
    const auto point = PointOf(targets_[index].hex), best = FindPlace(point);
    place = isNew ? best : Lerp(place, best, 0.25f);
    taken_.push_back(place);
    const auto way = point - place;
    sign.Find("Direction").place.rotation = std::atan2(way.y, way.x) / degree - 90;
    sign.Find<Image>("Icon").Set(targets_[index].icon);
}

// At the edge, as near to its target as it gets without lying on a building or on another sign.
Vec2 MapPointers::FindPlace(Vec2 point) const {
    constexpr float step = 30, farthest = 450, room = 135;
    const auto area = hud_.FreeArea();
    const Vec2 low{area.x + margin, area.y + margin}, high{area.x + area.width - margin, area.y + area.height - margin};
    auto keepInside = [&](Vec2 place) {
        return Vec2{std::clamp(place.x, low.x, high.x), std::clamp(place.y, low.y, high.y)};
    };
    auto isFree = [&](Vec2 place) {
        return std::ranges::none_of(taken_, [&](Vec2 other) { return (other - place).Length() < room; });
    };
    const Vec2 nearest = keepInside(point);
    const bool isAtSide = nearest.x != point.x;
    for (float way = 0; way <= farthest; way += step)
        for (float shift : {way, -way})
            if (auto place = keepInside(nearest + (isAtSide ? Vec2{0, shift} : Vec2{shift, 0})); isFree(place))
                return place;
    return nearest;
}

Flow<> MapPointers::GoTo(EdgeSign target) {
    constexpr float seconds = 0.7f;
    popups_.CloseAll();
    co_await camera_.MoveCameraToHexTween(target.hex, seconds);
    if (target.building) popups_.ShowPopupForBuilding(*target.building);
}

}  // namespace mapwright
