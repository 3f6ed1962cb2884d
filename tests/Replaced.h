#pragma once
#include <fmt/format.h>

#include <stdexcept>
#include <string>

namespace mapwright {

// Returns the text with the first `old` replaced. Throws if there is none.
inline std::string Replaced(std::string text, std::string_view old, std::string_view with) {
    const auto place = text.find(old);
    if (place == text.npos) throw std::logic_error(fmt::format("There is no {}", old));
    return text.replace(place, old.size(), with);
}

}  // namespace mapwright
