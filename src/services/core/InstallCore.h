#pragma once

namespace mapwright {

class Container;

// Binds what lasts as long as the game runs: the catalogues, the clock and the player's preferences.
void InstallCore(Container& application);
// The first module of a map: stops the start unless all catalogues can be read.
void RequireCatalogues(Container& scene);

}  // namespace mapwright
