#pragma once
#include <deque>
#include <map>

#include "engine/flow/Scope.h"
#include "services/audio/MapHum.h"
#include "world/connections/ConnectionsService.h"
#include "world/connections/DragCamera.h"
#include "world/economy/Cities.h"

namespace mapwright {

// Plays the sounds of a map while it is open. It never changes the game.
class MapSounds {
public:
    struct Services {
        AudioService& audio;
        const DragCamera& camera;
        const Buildings& buildings;
        const MapRules& rules;
        Cities& cities;
        ConnectionsService& connections;
        Signals& signals;
    };
    explicit MapSounds(const Services& services);
    ~MapSounds() { audio_.ReleaseAllSounds(); }

    // For each kind of work, only the nearest building is heard, and only for the few nearest kinds.
    void Tick();

private:
    struct Work {
        const WorkAudio* audio;
        MapHum hum = {};
        const Building* nearest = nullptr;
        float distance = 0;
    };

    void PlayOpening(Hex hex);
    void FindNearest();

    AudioService& audio_;
    const DragCamera& camera_;
    const Buildings& buildings_;
    std::deque<Work> works_;
    std::map<BuildingTypeId, Work*> workOf_;
    Scope listeners_;
};

}  // namespace mapwright
