#pragma once

namespace mapwright {

class Container;

// The catalogues, the clock and what the player has chosen, for as long as the game runs.
void InstallCore(Container& application);
// The first room of a map: it doesn't start without all catalogues.
void RequireCatalogues(Container& scene);

}  // namespace mapwright
