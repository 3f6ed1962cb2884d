#pragma once

namespace mapwright {

class Container;

// What the player reads and hears on a map. Both maps have it.
void InstallOverlays(Container& scene);

// Puts it into the layers of the interface that lie over the map.
void AddOverlays(Container& scene);

}  // namespace mapwright
