#pragma once
#include <set>
#include <string>

namespace mapwright {

// Remembers what the player has seen in the village since the game was started.
struct HubRuntimeVariables {
    std::set<std::string> hubBuildingNotificatorSeen;
};

}  // namespace mapwright
