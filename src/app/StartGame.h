#pragma once
#include "services/core/lifecycle/Lifecycle.h"

namespace mapwright {

class Application;

// Modules that are added to the game's own: those of the testers' tools, or of a test.
struct ExtraModules {
    std::vector<Module> application, gameplay, capture;
};

// Assembles the game on the engine and shows its first scene.
void StartGame(Application& application, const ExtraModules& extra = {});

// Runs a started game until the main map is shown, for tests and tools. Returns false if that takes too long.
[[nodiscard]] bool ReachMap(Application& application);

}  // namespace mapwright
