#pragma once
#include <set>
#include <string>

namespace mapwright {

// What was shown or done since the game was started, and the testers' switches.
struct HubRuntimeVariables {
    std::set<std::string> hubBuildingNotificatorSeen;
};

}  // namespace mapwright
