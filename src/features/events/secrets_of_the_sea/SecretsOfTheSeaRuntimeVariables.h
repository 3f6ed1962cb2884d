#pragma once

namespace mapwright {

// What was shown or done since the game was started, and the testers' switches.
struct SecretsOfTheSeaRuntimeVariables {
    bool IsGoalCheatEnabled = false;
};

}  // namespace mapwright
