#pragma once

namespace mapwright {

class Container;

// Villages, raids and repairs without anything to look at, for levels that are played without a window.
void InstallEnemiesRules(Container& scene);

}  // namespace mapwright
