#pragma once

namespace mapwright {

class Container;

// The main map's upgrades without their window.
void InstallSoftUpgradeRules(Container& scene);
void InstallSoftUpgrades(Container& scene);

}  // namespace mapwright
