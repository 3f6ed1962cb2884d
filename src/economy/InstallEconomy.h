#pragma once

namespace mapwright {

class Container;

// The services of a map's buildings and of what they earn.
void InstallEconomy(Container& scene);

}  // namespace mapwright
