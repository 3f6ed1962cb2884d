#pragma once
#include "engine/flow/Event.h"

namespace mapwright {

// Events that the player's device reports to the game.
struct DeviceEvents {
    Event<bool> Paused;  // true when the game goes to the background, false when it comes back
    Event<> WantsToQuit, Quits;
    Event<> LastChanceToSave;  // raised once all listeners know that the game is being paused or is quitting
};

}  // namespace mapwright
