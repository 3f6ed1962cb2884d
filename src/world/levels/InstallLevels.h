#pragma once

namespace mapwright {

class Container;

// The way from one scene to the next.
void InstallSceneManager(Container& application);

// Makes the scene's map the player's current level: its rules, its entry and its end.
void InstallLevels(Container& scene);

}  // namespace mapwright
