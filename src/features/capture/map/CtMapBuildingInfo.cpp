#include "features/capture/map/CtMapBuildingInfo.h"

#include "world/economy/OpenHexCommand.h"

namespace mapwright {

CtMapBuildingInfo::CtMapBuildingInfo(const Map& map, Buildings& buildings, Signals& signals)
    : map_(map), buildings_(buildings) {
    captured_ = signals.Get<CtMapOpenTileSignal>().Connect([this](const CtMapOpenTileSignal& capture) {
        auto* building = buildings_.TryGetBuilding(capture.hex);
        if (!building) return;
        if (auto previous = owned_.find(capture.previousOwner); previous != owned_.end())
            std::erase(previous->second, building);
        owned_[std::string(capture.owner)].push_back(building);
    });
}

void CtMapBuildingInfo::Initialize() {
    for (auto& building : buildings_.All())
        if (auto& owner = map_.At(building.hex).owner; !owner.empty()) owned_[owner].push_back(&building);
}

const std::vector<Building*>& CtMapBuildingInfo::BuildingsOf(std::string_view owner) const {
    static const std::vector<Building*> none;
    const auto found = owned_.find(owner);
    return found == owned_.end() ? none : found->second;
}

}  // namespace mapwright
