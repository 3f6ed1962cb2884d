#pragma once
#include <cstdint>
#include <iterator>
#include <random>

namespace mapwright {

// Random numbers. By default, they come from one generator; a test that needs the same numbers each time seeds it. Code
// that needs a sequence of its own passes its own generator.
namespace Random {

inline std::mt19937_64& Generator() {
    static std::mt19937_64 generator{std::random_device{}()};
    return generator;
}
inline void Seed(std::uint64_t seed) { Generator().seed(seed); }

// Returns a number from `from` up to, but not including, `below`; `from` itself if that range is empty.
inline int Range(int from, int below, std::mt19937_64& generator = Generator()) {
    return below <= from ? from : std::uniform_int_distribution(from, below - 1)(generator);
}
// Returns a number between `from` and `to`, both included.
inline float Range(float from, float to, std::mt19937_64& generator = Generator()) {
    return from + (to - from) * (static_cast<float>(generator() >> 40) / ((1 << 24) - 1));
}

// Returns one of the elements, all equally likely. There must be at least one.
auto& Pick(auto& elements, std::mt19937_64& generator = Generator()) {
    return *std::next(std::begin(elements), Range(0, static_cast<int>(std::size(elements)), generator));
}

}  // namespace Random

}  // namespace mapwright
