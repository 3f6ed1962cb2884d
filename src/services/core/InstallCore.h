#pragma once

namespace mapwright {

class Container;

// Binds what lasts as long as the game runs: the catalogues, the clock and the player's preferences.
void InstallCore(Container& application);
// The first module of a map. Throws if a catalogue can't be read, so that the map doesn't start.
void RequireCatalogues(Container& scene);

}  // namespace mapwright
