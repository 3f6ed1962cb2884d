#pragma once
#include <cmath>
#include <cstdint>
#include <limits>

namespace mapwright {

// An amount of money or goods. A result that would overflow stays at the end of the range.
using Amount = std::int64_t;

constexpr Amount AddSaturated(Amount a, Amount b) {
    Amount sum = 0;
    if (!__builtin_add_overflow(a, b, &sum)) return sum;
    return b > 0 ? std::numeric_limits<Amount>::max() : std::numeric_limits<Amount>::min();
}

constexpr Amount SubtractSaturated(Amount a, Amount b) {
    Amount difference = 0;
    if (!__builtin_sub_overflow(a, b, &difference)) return difference;
    return b < 0 ? std::numeric_limits<Amount>::max() : std::numeric_limits<Amount>::min();
}

constexpr Amount MultiplySaturated(Amount a, Amount b) {
    Amount product = 0;
    if (!__builtin_mul_overflow(a, b, &product)) return product;
    return (a < 0) == (b < 0) ? std::numeric_limits<Amount>::max() : std::numeric_limits<Amount>::min();
}

// These turn a formula's result into a whole number. A value out of range becomes the nearest end of the range, and NaN
// becomes 0. The result is an Amount unless another type is named, as in RoundDown<int>(x).
template <class Integer = Amount>
constexpr Integer Truncate(double value) {
    using Range = std::numeric_limits<Integer>;
    if (value != value) return 0;
    if (value >= static_cast<double>(Range::max())) return Range::max();
    if (value <= static_cast<double>(Range::min())) return Range::min();
    return static_cast<Integer>(value);
}
template <class Integer = Amount>
Integer RoundDown(double value) {
    return Truncate<Integer>(std::floor(value));
}
template <class Integer = Amount>
Integer RoundUp(double value) {
    return Truncate<Integer>(std::ceil(value));
}
template <class Integer = Amount>
Integer RoundHalfEven(double value) {
    return Truncate<Integer>(std::nearbyint(value));
}

// Rounds up to a multiple of the step.
inline Amount RoundToPosition(Amount value, float step) {
    return Truncate(static_cast<double>(step) * std::ceil(static_cast<float>(value) / step));
}

}  // namespace mapwright
