#pragma once

namespace mapwright {

class Container;

// Installs what lists of goals need on either map: their rows and words, the runner of hints, and the HUD button.
void InstallGoalViews(Container& scene);
// Installs the same, and also the looks and hints of the goal kinds, and the windows and the goals bar of the main map.
void InstallGoalWindows(Container& scene);

}  // namespace mapwright
