#pragma once

namespace mapwright {

class Container;

// The main map's chests without their pictures and windows.
void InstallMapChestRules(Container& scene);
void InstallMapChests(Container& scene);

}  // namespace mapwright
