#include "core/NumberText.h"

#include <gtest/gtest.h>

#include <limits>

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
}

}  // namespace mapwright
