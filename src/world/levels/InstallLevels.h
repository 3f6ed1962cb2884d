#pragma once

namespace mapwright {

class Container;

// The way from one scene to the next.
void InstallSceneManager(Container& application);

// What any scene with a map does, whichever level it plays.
void InstallMapScene(Container& scene);

// Which level of the chain the player has reached, and its end.
void InstallLevelChain(Container& scene);

// Makes the scene's map the player's current level: its entry and its end.
void InstallLevels(Container& scene);

}  // namespace mapwright
