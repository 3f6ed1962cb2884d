#pragma once

namespace mapwright {

class Container;

// The game's sounds, for as long as the game runs.
void InstallAudio(Container& application);

}  // namespace mapwright
