#pragma once
#include <charconv>
#include <optional>
#include <string_view>

namespace mapwright {

// The number that the whole text is, in base 10 unless another one is given; nothing for any other text.
template <class T, class... Base>
std::optional<T> ReadNumber(std::string_view text, Base... base) {
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, base...);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

}  // namespace mapwright
