#pragma once

namespace mapwright {

class Container;

// The main map's coins without their pictures and sounds.
void InstallMapCoinRules(Container& scene);
void InstallMapCoins(Container& scene);

}  // namespace mapwright
