#pragma once

namespace mapwright {

class Container;

// What the player sees of the kinds of goals that this room counts. A later room gives its own rows theirs.
void AddGoalLooks(Container& scene);
void AddMapGoalHints(Container& scene);     // those that lead to a place on the map
void AddWindowGoalHints(Container& scene);  // those that lead into a window
void AddRocketGoalViews(Container& scene);  // for the main map alone

}  // namespace mapwright
