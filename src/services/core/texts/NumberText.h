#pragma once
#include <concepts>
#include <cstdint>
#include <string>

namespace mapwright {

namespace detail {
std::string ShortNumber(std::uint64_t number);
}

// A number as counters and buttons show it: 9999, 12.3K, 1.2M. Further digits are cut off, never rounded up.
std::string ToKFormat(std::integral auto number) {
    return number < 0 ? std::to_string(number) : detail::ShortNumber(static_cast<std::uint64_t>(number));
}
// The same with up to seven digits: 2.5, 12.3K.
std::string ToKFormat(float number);
// With up to `digits` significant digits: "1.25", in Ukrainian "1,25".
std::string ToDecimalText(float number, int digits);
// Always with that many decimals: "3.0".
std::string ToFixedText(float number, int decimals);

// "1d 4h", "5m 10s": `parts` units at most, from the largest one on, in the player's language.
std::string ToTimeWithWords(std::int64_t seconds, int parts = 2);

}  // namespace mapwright
