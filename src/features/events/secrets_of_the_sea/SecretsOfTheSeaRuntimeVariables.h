#pragma once

namespace mapwright {

// The testers' switches, which last until the game is closed.
struct SecretsOfTheSeaRuntimeVariables {
    bool IsGoalCheatEnabled = false;
};

}  // namespace mapwright
