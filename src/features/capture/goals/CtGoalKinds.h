#pragma once

namespace mapwright {

class Container;

// The kinds of goals that count otherwise on the event's map, or only there. After the kinds that both maps have.
void AddCtGoalKinds(Container& scene);
// And those that lead the player elsewhere there. After the hints of both maps.
void AddCtGoalViews(Container& scene);

}  // namespace mapwright
