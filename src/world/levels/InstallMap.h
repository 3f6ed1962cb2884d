#pragma once

namespace mapwright {

class Container;

// A map with all its rules: hexes, buildings and lines. It needs no window. The scene says which map it is (LevelData),
// where its income is kept and how its prices grow; and it has given its MapRules before.
void InstallMap(Container& scene);

// The main map, with its rules and its goals.
void InstallMainMap(Container& scene);

}  // namespace mapwright
