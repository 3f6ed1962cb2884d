#pragma once
#include <cstdint>
#include <limits>

namespace mapwright {

// The range of a number in a record, both ends included: `field("sector", sector, Limits{0, 1000});`.
struct Limits {
    std::int64_t least = 0;
    std::int64_t most = std::numeric_limits<std::int64_t>::max();
};

// For amounts: their sums saturate, so they need no upper limit.
inline constexpr Limits notNegative;
// For counters and indices: low enough that 32 bits leave room to count on for a lifetime, or to add two of them.
inline constexpr Limits countable{0, 1'000'000'000};

}  // namespace mapwright
