#include "features/transport/railroad/TrainCargoHandler.h"

#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {

int TrainCargoHandler::RailroadCapacity() const {
    return TransportCapacity(config_.railroadTrainCapacity, bonuses_.railwayCapacityPercent);
}

void TrainCargoHandler::UnloadAndLoad(RailroadTrain& train, const RailroadBuilding& here,
                                      const RailroadBuilding& next) const {
    if (!here.IsStation()) return;
    here.storageAdapter->MoveToModelStorageFromInQueue();
    train.cargo.clear();
    if (!next.IsStation()) return;
    next.storageAdapter->MoveToQueueFromSendStorage(*here.storageAdapter, RailroadCapacity());
    train.cargo = next.storageAdapter->IncomingCargo();
}

}  // namespace mapwright
