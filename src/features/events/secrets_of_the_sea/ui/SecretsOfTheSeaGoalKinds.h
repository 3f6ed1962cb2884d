#pragma once

namespace mapwright {

class Container;

// The kinds of goals that the event's missions have in place of the plain ones.
void AddSecretsOfTheSeaGoalKinds(Container& scene);

}  // namespace mapwright
