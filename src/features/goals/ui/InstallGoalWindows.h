#pragma once

namespace mapwright {

class Container;

// What every list of goals needs, on either map: rows, their words, the runner of hints, and the HUD's button.
void InstallGoalViews(Container& scene);
// The same, with the looks and hints of the goal kinds, and the windows and the bar of the main map.
void InstallGoalWindows(Container& scene);

}  // namespace mapwright
