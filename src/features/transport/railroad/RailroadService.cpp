#include "features/transport/railroad/RailroadService.h"

#include "services/core/ids/SaveIds.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {
namespace {

bool IsRailroadBuilding(const Building& building) {
    using enum BuildingTypes;
    return building.Type() == Railroad || building.Type() == RailroadStation || building.Type() == RailroadTunnel;
}

}  // namespace

RailroadService::RailroadService(Buildings& buildings, const ConnectionsService& connections, SaveService& saves,
                                 Late<TransportLevel> level, const RailroadSettings& settings,
                                 const EconomyBonuses& bonuses, const TrainCargoHandler& cargo,
                                 const KwoWrapperGameConfig& config)
    : buildings_(buildings),
      connections_(connections),
      saves_(saves),
      level_(std::move(level)),
      config_(config),
      trainMovement_(settings, bonuses, cargo) {}

bool RailroadService::IsFeatureActive() const { return config_.isRailroadFeatureEnabled == 1; }

void RailroadService::StartLogic() {
    userData_.emplace(saves_, Constants::Database::RAILROAD_USER_DATA, *level_);
    std::map<int, std::vector<RailroadBuilding>> placed;
    for (auto& building : buildings_.All()) {
        if (!IsRailroadBuilding(building)) continue;
        auto part = SetUp(building);
        placed[part.data.railroadIndex].push_back(std::move(part));
    }
    for (auto& [index, parts] : placed)
        trainMovement_.AddLine(railroads_.try_emplace(index, index, std::move(parts)).first->second);
}

RailroadBuilding RailroadService::SetUp(Building& building) {
    auto* authored = FindAt(buildings_.Level().railroadData, building.hex);
    RailroadBuilding part{&building, authored ? *authored : MapData::RailroadData{.maxTrainCount = 1}};
    auto& saved = userData_->DataFor(building);
    if (part.IsStation())
        part.storageAdapter = std::make_unique<StorageAdapter>(building, saved, connections_);
    else
        building.connectable.maxInTransfersCount = building.connectable.maxOutTransfersCount = 0;
    return part;
}

const RailroadBuilding* RailroadService::Find(const Building& building) const {
    if (!IsRailroadBuilding(building)) return nullptr;
    for (auto& [index, line] : railroads_)
        for (auto& part : line.Placed())
            if (part.building == &building) return &part;
    return nullptr;
}

}  // namespace mapwright
