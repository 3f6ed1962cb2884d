#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <vector>

#include "services/core/ids/HexData.h"

namespace mapwright {

// A place on the map in cube coordinates: q + r + s is always 0.
struct Hex {
    int q = 0, r = 0, s = 0;

    constexpr Hex() = default;
    constexpr Hex(int q, int r) : q(q), r(r), s(-q - r) {}
    Hex(int q, int r, int s);  // fails unless the three add up to 0
    constexpr Hex(HexData data) : Hex(data.q, data.r) {}
    constexpr operator HexData() const { return {q, r}; }

    // All three coordinates are stored, but s is recomputed from q and r when read.
    void Fields(auto& field) {
        field("q", q, HexData::onAMap);
        field("r", r, HexData::onAMap);
        field("s", s);
        if (field.Reading()) s = -q - r;
    }

    friend constexpr bool operator==(Hex, Hex) = default;
    friend constexpr Hex operator+(Hex a, Hex b) { return {a.q + b.q, a.r + b.r}; }
    friend constexpr Hex operator-(Hex a, Hex b) { return {a.q - b.q, a.r - b.r}; }
    friend constexpr Hex operator*(Hex a, int factor) { return {a.q * factor, a.r * factor}; }

    // Directions are numbered from 0 to 5, clockwise on the screen, starting at the right.
    static Hex Direction(int direction);
    static Hex FromRotation(int degrees);                    // the direction nearest to an angle
    static float GetStartRadianForDirection(int direction);  // 0 for a direction that doesn't exist
    static std::vector<Hex> Ring(Hex center, int radius);    // the hexes at exactly that distance
    static std::vector<Hex> Spiral(Hex center, int radius);  // ring after ring, without the centre

    Hex Neighbor(int direction) const { return *this + Direction(direction); }
    std::array<Hex, 6> Neighbours() const;
    Hex DiagonalNeighbor(int direction) const;
    int FindDirection(Hex target) const;  // -1 if the target isn't a neighbour
    constexpr Hex RotateLeft() const { return {-s, -q}; }
    constexpr Hex RotateRight() const { return {-r, -s}; }
    Hex Rotate(int steps) const;  // only for the six directions; clockwise, in sixths of a turn
    Hex Opposite() const { return Rotate(3); }
    constexpr int Length() const { return ((q < 0 ? -q : q) + (r < 0 ? -r : r) + (s < 0 ? -s : s)) / 2; }
    constexpr int Distance(Hex other) const { return (*this - other).Length(); }
};

// A point anywhere on the map, in fractional hex coordinates.
struct FractionalHex {
    double q = 0, r = 0, s = 0;

    constexpr FractionalHex() = default;
    constexpr FractionalHex(double q, double r) : q(q), r(r), s(-q - r) {}
    FractionalHex(double q, double r, double s);  // fails unless the three add up to about 0
    constexpr FractionalHex(Hex hex) : FractionalHex(hex.q, hex.r) {}

    friend constexpr bool operator==(FractionalHex, FractionalHex) = default;
    friend constexpr FractionalHex operator/(FractionalHex hex, float divisor) {
        return {hex.q / divisor, hex.r / divisor};
    }

    Hex HexRound() const;  // the nearest hex
    FractionalHex HexLerp(FractionalHex to, double t) const;
    static std::vector<Hex> HexLinedraw(Hex from, Hex to);  // the hexes on a straight line, both ends included
};

}  // namespace mapwright

template <>
struct std::hash<mapwright::Hex> {
    std::size_t operator()(mapwright::Hex hex) const noexcept {
        auto packed = std::uint64_t{static_cast<std::uint32_t>(hex.q)} << 32 | static_cast<std::uint32_t>(hex.r);
        return static_cast<std::size_t>(packed * 0x9E3779B97F4A7C15u >> 16);
    }
};
