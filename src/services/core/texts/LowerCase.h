#pragma once
#include <algorithm>
#include <string>

namespace mapwright {

// Turns "FeatureShop" into "featureshop". For names and ids, not for players' texts: it only changes English letters.
inline std::string ToLowerCase(std::string_view text) {
    std::string lower(text);
    std::ranges::transform(lower, lower.begin(), [](char letter) {
        return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
    });
    return lower;
}

}  // namespace mapwright
