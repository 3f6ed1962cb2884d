#pragma once
#include <string>

namespace mapwright {

// The text that was copied last, here or in another program. Without a window, only text copied here counts.
std::string ClipboardText();
void SetClipboardText(const std::string& text);

}  // namespace mapwright
