#pragma once

namespace mapwright {

class Container;

// A map with all its rules: hexes, buildings and lines. It needs no window. The scene says which map it is (LevelData,
// LevelProgress), and has given its MapRules before.
void InstallMap(Container& scene);

}  // namespace mapwright
