#include "services/core/texts/NumberText.h"

#include <fmt/format.h>

#include "engine/data/Localization.h"
#include "services/core/texts/LocalizationKeys.h"

namespace mapwright {

std::string detail::ShortNumber(std::uint64_t number) {
    struct Band {
        std::uint64_t from, unit;
        char suffix;
    };
    constexpr Band bands[] = {
        {1'000'000'000'000'000'000, 1'000'000'000'000'000'000, 'Q'},
        {1'000'000'000'000'000, 1'000'000'000'000'000, 'q'},
        {1'000'000'000'000, 1'000'000'000'000, 'T'},
        {1'000'000'000, 1'000'000'000, 'B'},
        {1'000'000, 1'000'000, 'M'},
        {10'000, 1'000, 'K'},
    };
    for (auto& band : bands) {
        if (number < band.from) continue;
        auto tenths = number / (band.unit / 10);
        return tenths % 10 == 0 ? fmt::format("{}{}", tenths / 10, band.suffix)
                                : fmt::format("{}.{}{}", tenths / 10, tenths % 10, band.suffix);
    }
    return std::to_string(number);
}

std::string ToTimeWithWords(std::int64_t seconds, int parts) {
    namespace Keys = Constants::Localization::Global;
    struct Unit {
        std::int64_t count;
        std::string_view key;
    };
    const Unit units[] = {{seconds / 86400, Keys::DAY_KEY},
                          {seconds / 3600 % 24, Keys::HOUR_KEY},
                          {seconds / 60 % 60, Keys::MINUTES_KEY},
                          {seconds % 60, Keys::SECOND_KEY}};
    std::string text;
    for (auto& [count, key] : units) {
        const bool isFirst = text.empty(), isLast = key == Keys::SECOND_KEY;
        if (parts <= 0) break;
        if (isFirst && count <= 0 && !isLast) continue;
        text += fmt::format("{}{}{}", isFirst ? "" : " ", count, Localized(key));
        --parts;
    }
    return text;
}

}  // namespace mapwright
