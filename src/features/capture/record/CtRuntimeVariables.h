#pragma once

namespace mapwright {

// Whether the player has entered the event since the game was started, and the testers' switches.
struct CtRuntimeVariables {
    bool HasPlayerEnteredTheEvent = false;
    bool IsMapCoinDebugEnabled = false;
    int CountStealMapCoin = 4;
};

}  // namespace mapwright
