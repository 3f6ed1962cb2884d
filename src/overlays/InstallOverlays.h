#pragma once
#include "engine/Container.h"
#include "engine/Node.h"

namespace mapwright {

// What the player reads and hears on a map. Both maps have it.
void InstallOverlays(Container& scene);

// Puts it over the map that the root already holds.
void AddOverlays(Node& root, Container& scene);

}  // namespace mapwright
