#pragma once
#include "features/enemies/Raids.h"
#include "services/audio/MapHum.h"

namespace mapwright {

// Plays the sounds of raids. A horn announces each raid, wherever it is; spears, shots and the nearest fire are heard
// from their places, and only nearby.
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
