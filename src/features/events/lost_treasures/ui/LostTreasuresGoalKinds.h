#pragma once

namespace mapwright {

class Container;

// The kind of goal that the event has in place of the plain one: purchases lead to its own shop first.
void AddLostTreasuresGoalKinds(Container& scene);

}  // namespace mapwright
