#include "services/core/texts/NumberText.h"

#include <gtest/gtest.h>

#include <limits>

#include "engine/data/Localization.h"

namespace mapwright {

TEST(NumberText, IsShortAndNeverRoundedUp) {
    struct {
        std::int64_t number;
        const char* text;
    } cases[] = {{0, "0"},
                 {9'999, "9999"},
                 {10'000, "10K"},
                 {10'050, "10K"},
                 {12'345, "12.3K"},
                 {999'999, "999.9K"},
                 {1'250'000, "1.2M"},
                 {1'000'000'000'000, "1T"},
                 {1'000'000'000'000'000, "1q"},
                 {-50'000, "-50000"}};
    for (auto [number, text] : cases) EXPECT_EQ(ToKFormat(number), text);
    EXPECT_EQ(ToKFormat(std::numeric_limits<std::uint64_t>::max()), "18.4Q");
    for (auto [number, text] : {std::pair(12'345.678f, "12.3K"), {2.5f, "2.5"}, {0.1f, "0.1"}, {9999.f, "9999"}})
        EXPECT_EQ(ToKFormat(number), text);
}

TEST(NumberText, TimesBeginWithTheirLargestUnit) {
    SetLocalizer([](std::string_view key, auto) { return std::string(key.substr(key.size() - 1)); });
    struct {
        std::int64_t seconds;
        int parts;
        const char* text;
    } cases[] = {{0, 2, "0s"},        {59, 2, "59s"},       {61, 2, "1m 1s"},
                 {3'600, 2, "1h 0m"}, {90'061, 2, "1d 1h"}, {90'061, 4, "1d 1h 1m 1s"},
                 {3'725, 1, "1h"}};
    for (auto [seconds, parts, text] : cases) EXPECT_EQ(ToTimeWithWords(seconds, parts), text);
    SetLocalizer({});
}

}  // namespace mapwright
