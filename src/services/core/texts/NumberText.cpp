#include "services/core/texts/NumberText.h"

#include <fmt/format.h>

#include "engine/base/ReadNumber.h"
#include "engine/data/Localization.h"
#include "services/core/texts/LocalizationKeys.h"

namespace mapwright {
namespace {

std::string WithOwnSeparator(std::string number) {
    const auto point = number.find('.');
    if (point == number.npos) return number;
    const auto separator = Localized(Constants::Localization::Global::DECIMAL_SEPARATOR_KEY);
    if (separator.size() == 1) number[point] = separator[0];
    return number;
}

}  // namespace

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
                                : WithOwnSeparator(fmt::format("{}.{}{}", tenths / 10, tenths % 10, band.suffix));
    }
    return std::to_string(number);
}

std::string ToKFormat(float number) {
    constexpr double firstShort = 10'000, largest = 1.8e19;
    const double rounded = ReadNumber<double>(fmt::format("{:.7g}", number)).value_or(0);
    if (rounded >= firstShort) return detail::ShortNumber(static_cast<std::uint64_t>(std::min(rounded, largest)));
    return WithOwnSeparator(fmt::format("{}", rounded));
}

std::string ToDecimalText(float number, int digits) { return WithOwnSeparator(fmt::format("{:.{}g}", number, digits)); }

std::string ToFixedText(float number, int decimals) {
    return WithOwnSeparator(fmt::format("{:.{}f}", number, decimals));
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
