#pragma once
#include "features/enemies/Raids.h"
#include "services/audio/MapHum.h"

namespace mapwright {

// A horn announces each raid, wherever it is. Spears, shots and the nearest fire are heard from their places.
class EnemiesSounds {
public:
    EnemiesSounds(Raids& raids, VillageDefenderController& defenders, BuildingDestructionInfo& destruction,
                  const Buildings& buildings, AudioService& audio);

    void Tick();

private:
    const Buildings& buildings_;
    AudioService& audio_;
    MapHum fire_;
    Scope listeners_;
};

}  // namespace mapwright
