#pragma once

namespace mapwright {

class Container;

// Installs villages, raids and repairs without their views, for levels that are played without a window.
void InstallEnemiesRules(Container& scene);

}  // namespace mapwright
