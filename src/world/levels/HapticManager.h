#pragma once
#include "engine/flow/Scope.h"

namespace mapwright {

class ConnectionsService;
class Haptics;
class IFinishLevelNotificator;
class Map;
class Signals;
class TryUnlockSectorCommand;
struct MapRules;

// Vibrates the device in response to events on the map.
class HapticManager {
public:
    struct Services {
        Haptics& haptics;
        Signals& signals;
        ConnectionsService& connections;
        const Map& map;
        const MapRules& rules;
        TryUnlockSectorCommand& unlockSector;
        IFinishLevelNotificator& finishLevel;
    };
    explicit HapticManager(const Services& services);

private:
    const Services services_;
    Scope listeners_;
};

}  // namespace mapwright
