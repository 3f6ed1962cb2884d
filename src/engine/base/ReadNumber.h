#pragma once
#include <charconv>
#include <cmath>
#include <optional>
#include <string_view>

namespace mapwright {

// Reads the whole text as a number, in base 10 by default. Returns nothing if it is anything else, including "nan" and
// "inf".
template <class T, class... Base>
std::optional<T> ReadNumber(std::string_view text, Base... base) {
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base...);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    if constexpr (std::is_floating_point_v<T>)
        if (!std::isfinite(number)) return std::nullopt;
    return number;
}

}  // namespace mapwright
