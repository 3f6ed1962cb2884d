#pragma once

namespace mapwright {

class Container;

// The services of a map's buildings and of what they earn, after those of its hexes.
void InstallEconomy(Container& scene);

}  // namespace mapwright
