#pragma once

namespace mapwright {

class Container;

// Adds the kinds of goals that count differently on the event's map, or exist only there. Call it after adding the
// kinds that both maps have.
void AddCtGoalKinds(Container& scene);
// Adds the looks and hints that differ on the event's map. Call it after adding those that both maps have.
void AddCtGoalViews(Container& scene);

}  // namespace mapwright
