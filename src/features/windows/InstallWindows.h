#pragma once

namespace mapwright {

class Container;

// The main map's windows that belong to no other feature.
void InstallWindows(Container& scene);

}  // namespace mapwright
