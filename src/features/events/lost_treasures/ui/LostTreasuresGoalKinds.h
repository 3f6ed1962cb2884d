#pragma once

namespace mapwright {

class Container;

// Adds the event's own kind of goal for purchases, whose hint leads to the event's shop first.
void AddLostTreasuresGoalKinds(Container& scene);

}  // namespace mapwright
