#pragma once

namespace mapwright {

class Container;

// The catalogues, the clock and what the player has chosen, for as long as the game runs.
void InstallCore(Container& application);

}  // namespace mapwright
