#pragma once
#include <string_view>

struct SDL_Renderer;

namespace mapwright {

// True if a driver with this name only emulates a graphics card. The processor then does the card's work, far more
// slowly than the software renderer would.
bool IsCardEmulated(std::string_view driver);

// The name of the driver that the renderer uses; empty if the system doesn't report it.
std::string_view DriverOf(SDL_Renderer& renderer);

}  // namespace mapwright
