#pragma once
#include <locale>
#include <string_view>

namespace mapwright {

// False if, for example, an editor has saved the text in another encoding.
inline bool IsUtf8(std::string_view text) {
    const auto& utf8 = std::use_facet<std::codecvt<char32_t, char8_t, std::mbstate_t>>(std::locale::classic());
    const auto* begin = reinterpret_cast<const char8_t*>(text.data());
    std::mbstate_t state{};
    return utf8.length(state, begin, begin + text.size(), text.size()) == static_cast<int>(text.size());
}

}  // namespace mapwright
