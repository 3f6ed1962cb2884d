#include "world/map/Hex.h"

#include <cmath>
#include <numbers>
#include <stdexcept>

namespace mapwright {
namespace {

constexpr std::array<Hex, 6> directions{Hex{1, 0}, {1, -1}, {0, -1}, {-1, 0}, {-1, 1}, {0, 1}};
constexpr std::array<Hex, 6> diagonals{Hex{2, -1}, {1, -2}, {-1, -1}, {-2, 1}, {-1, 2}, {1, 1}};

}  // namespace

Hex::Hex(int q, int r, int s) : q(q), r(r), s(s) {
    if (q + r + s != 0) throw std::invalid_argument("q + r + s must be 0");
}

Hex Hex::Direction(int direction) { return directions.at(direction); }

Hex Hex::FromRotation(int degrees) {
    int sixths = static_cast<int>(std::nearbyint(static_cast<float>(degrees) / 60));
    return directions[(sixths % 6 + 6) % 6];
}

float Hex::GetStartRadianForDirection(int direction) {
    if (direction < 0 || direction > 5) return 0;
    return std::numbers::pi_v<float> * static_cast<float>(11 - 2 * direction) / 6;
}

std::vector<Hex> Hex::Ring(Hex center, int radius) {
    std::vector<Hex> ring;
    Hex hex = center + Direction(4) * radius;
    for (int side = 0; side < 6; ++side)
        for (int step = 0; step < radius; ++step, hex = hex.Neighbor(side)) ring.push_back(hex);
    return ring;
}

std::vector<Hex> Hex::Spiral(Hex center, int radius) {
    std::vector<Hex> spiral;
    for (int distance = 1; distance <= radius; ++distance) {
        auto ring = Ring(center, distance);
        spiral.insert(spiral.end(), ring.begin(), ring.end());
    }
    return spiral;
}

std::array<Hex, 6> Hex::Neighbours() const {
    auto neighbours = directions;
    for (Hex& hex : neighbours) hex = *this + hex;
    return neighbours;
}

Hex Hex::DiagonalNeighbor(int direction) const { return *this + diagonals.at(direction); }

int Hex::FindDirection(Hex target) const {
    for (int direction = 0; direction < 6; ++direction)
        if (Neighbor(direction) == target) return direction;
    return -1;
}

Hex Hex::Rotate(int steps) const { return Direction((Hex{}.FindDirection(*this) + steps) % 6); }

FractionalHex::FractionalHex(double q, double r, double s) : q(q), r(r), s(s) {
    if (std::nearbyint(q + r + s) != 0) throw std::invalid_argument("q + r + s must be 0");
}

Hex FractionalHex::HexRound() const {
    double nearestQ = std::nearbyint(q), nearestR = std::nearbyint(r), nearestS = std::nearbyint(s);
    double errorQ = std::abs(nearestQ - q), errorR = std::abs(nearestR - r), errorS = std::abs(nearestS - s);
    if (errorQ > errorR && errorQ > errorS)
        nearestQ = -nearestR - nearestS;
    else if (errorR > errorS)
        nearestR = -nearestQ - nearestS;
    return {static_cast<int>(nearestQ), static_cast<int>(nearestR)};
}

FractionalHex FractionalHex::HexLerp(FractionalHex to, double t) const {
    return {q * (1 - t) + to.q * t, r * (1 - t) + to.r * t, s * (1 - t) + to.s * t};
}

std::vector<Hex> FractionalHex::HexLinedraw(Hex from, Hex to) {
    // Moves both ends a little, so that points exactly between two hexes all fall on the same side.
    constexpr double nudge = 1e-6;
    FractionalHex start{from.q + nudge, from.r + nudge}, end{to.q + nudge, to.r + nudge};
    int distance = from.Distance(to);
    double step = 1.0 / std::max(distance, 1);
    std::vector<Hex> line;
    for (int i = 0; i <= distance; ++i) line.push_back(start.HexLerp(end, step * i).HexRound());
    return line;
}

}  // namespace mapwright
