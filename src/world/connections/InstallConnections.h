#pragma once

namespace mapwright {

class Container;

// The lines of a map and the goods on them.
void InstallConnections(Container& scene);

// What fingers do on a map, and its camera.
void InstallMapInput(Container& scene);

}  // namespace mapwright
