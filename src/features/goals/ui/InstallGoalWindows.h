#pragma once

namespace mapwright {

class Container;

// What every list of goals needs, on either map: rows, their words, and the runner of hints.
void InstallGoalViews(Container& scene);
// That, with the looks and hints of the kinds, and the windows, button and bar of the main map.
void InstallGoalWindows(Container& scene);

}  // namespace mapwright
