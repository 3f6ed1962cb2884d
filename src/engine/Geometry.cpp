#include "engine/Geometry.h"

#include <fmt/format.h>

#include <charconv>

namespace mapwright {

std::optional<Color> Color::FromText(std::string_view text) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return {};
    std::uint32_t digits = 0;
    auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), digits, 16);
    if (error != std::errc() || end != text.data() + text.size()) return {};
    if (text.size() == 7) return FromHex(digits);
    return FromHex(digits >> 8, static_cast<float>(digits & 255) / 255);
}

std::string Color::Text() const {
    auto byte = [](float part) { return static_cast<int>(std::lround(std::fmin(std::fmax(part, 0), 1) * 255)); };
    auto text = fmt::format("#{:02X}{:02X}{:02X}", byte(r), byte(g), byte(b));
    return byte(a) == 255 ? text : text + fmt::format("{:02X}", byte(a));
}

}  // namespace mapwright
