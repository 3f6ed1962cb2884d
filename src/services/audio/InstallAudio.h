#pragma once

namespace mapwright {

class Container;

// Binds the game's sounds, which last as long as the game runs.
void InstallAudio(Container& application);

}  // namespace mapwright
