#pragma once
#include <algorithm>
#include <string>

namespace mapwright {

// "FeatureShop" as "featureshop". For names and ids: of what players read, only English letters would change.
inline std::string ToLowerCase(std::string_view text) {
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(), [](char letter) {
        return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
    });
    return lower;
}

}  // namespace mapwright
