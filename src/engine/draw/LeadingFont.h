#pragma once
#include <string_view>

namespace mapwright {

// Sets the font family in which a letter is looked up before all others of Fonts::DefaultFaces. Each language has its
// own, so that its letters and digits match. By default, the first of those leads.
void SetLeadingFont(std::string_view family);

}  // namespace mapwright
