#include "core/NumberText.h"

#include <fmt/format.h>

namespace mapwright::detail {

std::string ShortNumber(std::uint64_t number) {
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

}  // namespace mapwright::detail
