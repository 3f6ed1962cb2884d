#pragma once
#include <string>

namespace mapwright {

// What was copied last, here or in another program. Without a window it is this program's own.
std::string ClipboardText();
void SetClipboardText(const std::string& text);

}  // namespace mapwright
