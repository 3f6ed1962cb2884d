#include "engine/device/GraphicsCard.h"

#include <SDL.h>
#include <SDL_opengl.h>

#include <algorithm>
#include <cctype>

namespace mapwright {

bool IsCardEmulated(std::string_view driver) {
    constexpr std::string_view emulators[] = {"llvmpipe",    "softpipe", "swrast",      "swiftshader",
                                              "gdi generic", "software", "basic render"};
    auto isSameLetter = [](unsigned char letter, unsigned char small) { return std::tolower(letter) == small; };
    return std::ranges::any_of(
        emulators, [&](std::string_view name) { return !std::ranges::search(driver, name, isSameLetter).empty(); });
}

std::string_view DriverOf(SDL_Renderer& renderer) {
    SDL_RendererInfo info;
    if (SDL_GetRendererInfo(&renderer, &info) != 0 || !std::string_view(info.name).starts_with("opengl")) return {};
    auto getString = reinterpret_cast<decltype(&glGetString)>(SDL_GL_GetProcAddress("glGetString"));
    auto* name = getString ? getString(GL_RENDERER) : nullptr;
    return name ? reinterpret_cast<const char*>(name) : "";
}

}  // namespace mapwright
