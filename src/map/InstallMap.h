#pragma once

namespace mapwright {

class Container;

// The services of the main map's hexes. The scene gives the level (LevelData, LevelProgress), the rest comes from the
// application.
void InstallMap(Container& scene);

}  // namespace mapwright
