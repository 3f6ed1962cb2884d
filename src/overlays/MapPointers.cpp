#include "overlays/MapPointers.h"

#include <algorithm>

#include "engine/Buttons.h"
#include "engine/Layouts.h"
#include "engine/Loop.h"
#include "engine/Stage.h"
#include "engine/Visuals.h"

namespace mapwright {
namespace {

constexpr float margin = 90;
constexpr float currencyBars = 130;  // they stay in sight

// Empty for a building that can wait.
std::string_view SignOf(const Building& building, const MapEconomy& economy) {
    const auto label = LabelOf(building, economy);
    if (!label) return {};
    if (label->growth && label->canUpgrade) return "Assets/Pictures/Icons/arrow_up.svg";
    if (!label->takesDeliveries) return {};
    const bool isRocket = building.Type() == BuildingTypes::Goal, isReady = label->goodsCount == 0;
    if (isRocket && (isReady || !building.connectable.isConnectedTo)) return "Assets/Pictures/Buildings/rocket.svg";
    return isReady ? "Assets/Pictures/Icons/gift.svg" : "";
}

}  // namespace

MapPointers::MapPointers(Node& node, DragCamera& camera, const MapSectors& sectors, Buildings& buildings,
                         const MapEconomy& economy, PopupsController& popups)
    : Component(node), camera_(camera), sectors_(sectors), buildings_(buildings), economy_(economy), popups_(popups) {
    node.LifeScope().Add(Loop::Current().On(StepPhase::EndOfFrame, [this] { Update(); }));
}

// Those beyond the edge of the screen.
std::vector<MapPointers::Target> MapPointers::FindTargets() {
    std::vector<Target> targets;
    const auto screen = camera_.MainCamera().screen;
    auto add = [&](const Target& target) {
        const auto point = PointOf(target);
        if (point.x < 0 || point.y < 0 || point.x > screen.x || point.y > screen.y) targets.push_back(target);
    };
    for (auto& lock : sectors_.SectorLocks())
        if (sectors_.IsSectorAvailableToBuy(lock.sector)) add({lock.hex, "Assets/Pictures/Icons/unlock.svg"});
    for (auto& building : buildings_.All())
        if (auto sign = SignOf(building, economy_); !sign.empty()) add({building.hex, sign, &building});
    return targets;
}

Vec2 MapPointers::PointOf(const Target& target) const {
    return camera_.MainCamera().WorldToScreen(hexLayout.HexToPixel3(target.hex)).point;
}

void MapPointers::Update() {
    targets_ = FindTargets();
    while (signs_.size() < targets_.size()) AddSign();
    for (std::size_t i = 0; i < signs_.size(); ++i) {
        signs_[i]->SetActive(i < targets_.size());
        if (i < targets_.size()) Place(*signs_[i], targets_[i]);
    }
}

void MapPointers::AddSign() {
    auto& sign = node.GetStage().layouts.Build("MapPointer", node);
    StartOnClick(sign.LifeScope(), {&sign.Get<Button>()}, [this, i = signs_.size()] { return GoTo(targets_.at(i)); });
    signs_.push_back(&sign);
}

// At the edge, as near to its target as it gets.
void MapPointers::Place(Node& sign, const Target& target) {
    const auto safe = node.GetStage().SafeArea();
    const auto point = PointOf(target);
    auto& place = sign.place.position;
    place = {std::clamp(point.x, safe.x + margin, safe.x + safe.width - margin),
             std::clamp(point.y, safe.y + margin, safe.y + safe.height - currencyBars - margin)};
    const auto way = point - place;
    sign.Find("Direction").place.rotation = std::atan2(way.y, way.x) / degree - 90;
    sign.Find<Image>("Icon").Set(std::string(target.icon));
}

Flow<> MapPointers::GoTo(Target target) {
    constexpr float seconds = 0.7f;
    popups_.CloseAll();
    co_await camera_.MoveCameraToHexTween(target.hex, seconds);
    if (target.building) popups_.ShowPopupForBuilding(*target.building);
}

}  // namespace mapwright
