#pragma once
#include <cstdint>
#include <limits>

namespace mapwright {

// What a number in a record may be, both ends included: `field("sector", sector, Limits{0, 1000});`.
struct Limits {
    std::int64_t least = 0;
    std::int64_t most = std::numeric_limits<std::int64_t>::max();
};

// For amounts, whose sums saturate.
inline constexpr Limits notNegative;
// For counters and indices: low enough to go on counting for a lifetime, or to add two of them, in 32 bits.
inline constexpr Limits countable{0, 1'000'000'000};

}  // namespace mapwright
