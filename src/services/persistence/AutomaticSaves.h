#pragma once
#include "engine/flow/Event.h"

namespace mapwright {

class DatabaseService;
class Loop;
class SaveService;
struct DeviceEvents;

// Saves while the game runs, and before it goes to the background or ends.
class AutomaticSaves {
public:
    AutomaticSaves(SaveService& saves, DatabaseService& database, Loop& loop, DeviceEvents& device);

private:
    Connection steps_, stepsByHand_, lastChance_;
};

}  // namespace mapwright
