#pragma once

namespace mapwright {

// What was shown or done since the game was started, and the testers' switches.
struct CtRuntimeVariables {
    bool HasPlayerEnteredTheEvent = false;
    bool IsMapCoinDebugEnabled = false;
    int CountStealMapCoin = 4;
};

}  // namespace mapwright
