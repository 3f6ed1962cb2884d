#include "features/transport/railroad/RailroadService.h"

#include "services/core/ids/SaveIds.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {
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
    for (auto& [index, parts] : FindTrack(buildings_)) {
        for (auto& part : parts) SetUp(part);
        trainMovement_.AddLine(railroads_.try_emplace(index, index, std::move(parts)).first->second);
    }
}

void RailroadService::SetUp(RailroadBuilding& part) {
    auto& building = *part.building;
    auto& saved = userData_->DataFor(building);
    if (part.IsStation())
        part.storageAdapter = std::make_unique<StorageAdapter>(building, saved, connections_);
    else
        building.connectable.maxInTransfersCount = building.connectable.maxOutTransfersCount = 0;
}

}  // namespace mapwright
