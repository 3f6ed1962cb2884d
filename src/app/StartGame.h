#pragma once

namespace mapwright {

class Application;

// Puts the game together on the engine and shows its first scene.
void StartGame(Application& application);

}  // namespace mapwright
