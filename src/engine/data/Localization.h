#pragma once
#include <functional>
#include <initializer_list>
#include <span>
#include <string>
#include <string_view>

namespace mapwright {

// Returns the text for a key in the player's language, with {1}, {2} and so on replaced by the values.
std::string Localized(std::string_view key, std::span<const std::string_view> values);
inline std::string Localized(std::string_view key, std::initializer_list<std::string_view> values = {}) {
    return Localized(key, std::span(values.begin(), values.size()));
}

// The function that looks up the texts. Until one is set, and for keys that it doesn't know, the text is the key
// itself.
using Localizer = std::function<std::string(std::string_view key, std::span<const std::string_view> values)>;
void SetLocalizer(Localizer localizer);

}  // namespace mapwright
