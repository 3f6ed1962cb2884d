#pragma once
#include <cstdint>
#include <iterator>
#include <random>

namespace mapwright {

// Chance. The whole game draws from one generator; a test that needs the same numbers each time seeds it.
namespace Random {

inline std::mt19937_64& Generator() {
    static std::mt19937_64 generator{std::random_device{}()};
    return generator;
}
inline void Seed(std::uint64_t seed) { Generator().seed(seed); }

// From `from` up to, but without, `below`.
inline int Range(int from, int below) { return std::uniform_int_distribution(from, below - 1)(Generator()); }
inline float Range(float from, float to) { return std::uniform_real_distribution(from, to)(Generator()); }

// One of the elements, all equally likely. There must be one.
auto& Pick(auto& elements) { return *std::next(std::begin(elements), Range(0, static_cast<int>(std::size(elements)))); }

}  // namespace Random

}  // namespace mapwright
