#pragma once
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

class Application;

// Rooms that join the game's own: those of the testers' tools, or of a test.
struct GuestModules {
    std::vector<Module> application, gameplay, capture;
};

// Puts the game together on the engine and shows its first scene.
void StartGame(Application& application, const GuestModules& guests = {});

// Lets a started game run until the map is there, for tests and tools. False if it takes too long.
[[nodiscard]] bool ReachMap(Application& application);

}  // namespace mapwright
