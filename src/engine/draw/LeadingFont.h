#pragma once
#include <string_view>

namespace mapwright {

// Sets which font family of Fonts::DefaultFaces is searched first for each letter. Each language has its own, so that
// its letters and digits match. By default, it is the first family in that list.
void SetLeadingFont(std::string_view family);

}  // namespace mapwright
