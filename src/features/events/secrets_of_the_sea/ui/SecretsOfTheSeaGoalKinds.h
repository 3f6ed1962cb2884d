#pragma once

namespace mapwright {

class Container;

// Adds the kinds of goals that the event's missions use in place of the usual ones.
void AddSecretsOfTheSeaGoalKinds(Container& scene);

}  // namespace mapwright
