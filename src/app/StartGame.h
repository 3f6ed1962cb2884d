#pragma once

namespace mapwright {

class Application;

// Puts the game together on the engine and shows its first scene.
void StartGame(Application& application);

// Lets a started game run until the map is there, for tests and tools. False if it takes too long.
[[nodiscard]] bool ReachMap(Application& application);

}  // namespace mapwright
