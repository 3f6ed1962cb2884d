#include "engine/device/Clipboard.h"

#include <SDL.h>

#include <memory>

namespace mapwright {
namespace {

std::string ownText;

bool HasSystemClipboard() { return SDL_WasInit(SDL_INIT_VIDEO) != 0; }

}  // namespace

std::string ClipboardText() {
    if (!HasSystemClipboard()) return ownText;
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void SetClipboardText(const std::string& text) {
    if (HasSystemClipboard())
        SDL_SetClipboardText(text.c_str());
    else
        ownText = text;
}

}  // namespace mapwright
