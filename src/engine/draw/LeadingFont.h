#pragma once
#include <string_view>

namespace mapwright {

// Each language has a font that leads, so that its letters and digits are by one hand: this family is asked for a
// letter before all others of Fonts::DefaultFaces. Without one, and until it is set, the first of those leads.
void SetLeadingFont(std::string_view family);

}  // namespace mapwright
