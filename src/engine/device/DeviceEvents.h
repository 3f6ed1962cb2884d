#pragma once
#include "engine/flow/Event.h"

namespace mapwright {

// What the player's device tells the game.
struct DeviceEvents {
    Event<bool> Paused;  // true when the game goes to the background, false when it comes back
    Event<> WantsToQuit, Quits;
    Event<> LastChanceToSave;  // once all have heard that the game goes to the background or ends
};

}  // namespace mapwright
