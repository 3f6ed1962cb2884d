#pragma once
#include "engine/flow/Scope.h"

namespace mapwright {

class ConnectionsService;
class FinishLevelCommand;
class Haptics;
class Map;
class Signals;
class TryUnlockSectorCommand;

// Lets the player feel what happens on the map.
class HapticManager {
public:
    HapticManager(Haptics& haptics, Signals& signals, ConnectionsService& connections, Map& map,
                  TryUnlockSectorCommand& unlockSector, FinishLevelCommand& finishLevel);

private:
    Scope listeners_;
};

}  // namespace mapwright
