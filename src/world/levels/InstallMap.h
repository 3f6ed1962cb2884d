#pragma once

namespace mapwright {

class Container;
struct MapRules;

// The services of a map's hexes. The scene gives the level (LevelData, LevelProgress), the rest comes from the
// application. The event map prices its hexes by a service of its own.
void InstallMap(Container& scene, const MapRules& rules);

}  // namespace mapwright
