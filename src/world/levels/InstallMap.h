#pragma once

namespace mapwright {

class Container;

// A map with all its rules: hexes, buildings and lines. It needs no window. The scene has to provide its MapRules
// before this call, and also which level it plays (LevelData), where its income is kept and how its prices grow.
void InstallMap(Container& scene);

// The main map, with its rules and its goals.
void InstallMainMap(Container& scene);

}  // namespace mapwright
