#pragma once

namespace mapwright {

class Container;

// Installs what the player reads and hears on a map. Both maps have it.
void InstallOverlays(Container& scene);

}  // namespace mapwright
