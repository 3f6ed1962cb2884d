#pragma once
#include <concepts>
#include <cstdint>
#include <string>

namespace mapwright {

namespace detail {
std::string ShortNumber(std::uint64_t number);
}

// Writes a number as counters and buttons show it: 9999, 12.3K, 1.2M. Further digits are cut off, never rounded up.
std::string ToKFormat(std::integral auto number) {
    return number < 0 ? std::to_string(number) : detail::ShortNumber(static_cast<std::uint64_t>(number));
}
// Does the same for numbers with decimals: 2.5, 12.3K. Below 10K they keep up to seven digits.
std::string ToKFormat(float number);
// Writes up to `digits` significant digits: "1.25", in Ukrainian "1,25".
std::string ToDecimalText(float number, int digits);
// Always writes that many decimals: "3.0".
std::string ToFixedText(float number, int decimals);

// Writes "1d 4h" or "5m 10s" in the player's language: at most `parts` units, starting with the largest.
std::string ToTimeWithWords(std::int64_t seconds, int parts = 2);

}  // namespace mapwright
