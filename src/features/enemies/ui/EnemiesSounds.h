#pragma once
#include "features/enemies/Raids.h"
#include "services/audio/AudioService.h"

namespace mapwright {

// A horn tells of a raid wherever it is. Spears, shots and the nearest fire are heard from their places.
class EnemiesSounds {
public:
    EnemiesSounds(Raids& raids, VillageDefenderController& defenders, BuildingDestructionInfo& destruction,
                  const Buildings& buildings, AudioService& audio);
    ~EnemiesSounds() { fire_.Stop(); }

    void Tick();

private:
    void PlayIfNear(std::string_view sample, Vec3 place);

    const Buildings& buildings_;
    AudioService& audio_;
    PlayingSound fire_;
    Scope listeners_;
};

}  // namespace mapwright
