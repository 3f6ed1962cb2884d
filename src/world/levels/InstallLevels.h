#pragma once

namespace mapwright {

class Container;

// Switching from one scene to the next.
void InstallSceneManager(Container& application);

// What every scene with a map needs, whichever level it plays.
void InstallMapScene(Container& scene);

// Which level of the chain the player has reached, and its end.
void InstallLevelChain(Container& scene);

// Makes the scene play the player's current level, from its intro to its end.
void InstallLevels(Container& scene);

}  // namespace mapwright
