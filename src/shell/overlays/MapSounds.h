#pragma once
#include "engine/flow/Scope.h"
#include "services/audio/AudioService.h"
#include "world/connections/ConnectionsService.h"
#include "world/connections/DragCamera.h"
#include "world/economy/Cities.h"

namespace mapwright {

// What a map sounds like while it is open. It only listens.
class MapSounds {
public:
    MapSounds(AudioService& audio, const DragCamera& camera, const Buildings& buildings, Cities& cities,
              ConnectionsService& connections, Signals& signals);
    ~MapSounds() { audio_.ReleaseAllSounds(); }

    // Of all buildings with the same hum, the nearest working one is heard.
    void Tick();

private:
    static constexpr int humCount = 3;
    void PlayOpening(Hex hex);
    void PlayIfNear(std::string_view sample, const Building& building);

    AudioService& audio_;
    const DragCamera& camera_;
    const Buildings& buildings_;
    PlayingSound hums_[humCount];
    Scope listeners_;
};

}  // namespace mapwright
