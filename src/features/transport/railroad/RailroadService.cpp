#include "features/transport/railroad/RailroadService.h"

#include "services/core/ids/SaveIds.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {

bool RailroadService::IsFeatureActive() const { return services_.config.isRailroadFeatureEnabled == 1; }

void RailroadService::StartLogic() {
    userData_.emplace(services_.saves, services_.level, Constants::Database::RAILROAD_USER_DATA);
    for (auto& [index, parts] : FindTrack(services_.buildings)) {
        for (auto& part : parts) SetUp(part);
        trainMovement_.AddLine(railroads_.try_emplace(index, index, std::move(parts)).first->second);
    }
}

void RailroadService::SetUp(RailroadBuilding& part) {
    auto& building = *part.building;
    auto& saved = userData_->DataFor(building);
    if (!part.IsStation()) {
        building.connectable.maxInTransfersCount = building.connectable.maxOutTransfersCount = 0;
        return;
    }
    part.storageAdapter = std::make_unique<StorageAdapter>(building, saved, services_.connections);
    // Trains start afresh whenever the map is loaded, so on visits of a few seconds none would ever arrive: deliver
    // their cargo now.
    part.storageAdapter->MoveToModelStorageFromInQueue();
}

}  // namespace mapwright
