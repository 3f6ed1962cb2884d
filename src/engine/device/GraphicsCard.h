#pragma once
#include <string_view>

struct SDL_Renderer;

namespace mapwright {

// True if a driver of this name only emulates a graphics card. The processor then does the card's work, and takes far
// more time for it than the software renderer.
bool IsCardEmulated(std::string_view driver);

// The name of the driver through which the renderer draws; empty where the system doesn't tell.
std::string_view DriverOf(SDL_Renderer& renderer);

}  // namespace mapwright
