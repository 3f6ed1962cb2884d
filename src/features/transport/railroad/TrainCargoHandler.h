#pragma once
#include "features/transport/railroad/RailroadTrain.h"

namespace mapwright {

struct KwoWrapperGameConfig;

// Unloads and loads a train when it stops.
class TrainCargoHandler {
public:
    TrainCargoHandler(const EconomyBonuses& bonuses, const KwoWrapperGameConfig& config)
        : bonuses_(bonuses), config_(config) {}

    int RailroadCapacity() const;  // units of each kind

    // Delivers all goods that are on their way to this station, including those that other trains have loaded, and
    // sends this station's goods off to the next one. At a tunnel the train keeps what it shows; towards a tunnel it
    // loads nothing.
    void UnloadAndLoad(RailroadTrain& train, const RailroadBuilding& here, const RailroadBuilding& next) const;

private:
    const EconomyBonuses& bonuses_;
    const KwoWrapperGameConfig& config_;
};

}  // namespace mapwright
