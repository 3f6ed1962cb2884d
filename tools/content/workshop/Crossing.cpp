#include "content/workshop/Crossing.h"

#include <algorithm>

#include "world/map/HexLayout.h"

namespace mapwright {
namespace {

// Steps in one direction, which is `turn` sixths of a circle from the first.
struct Stretch {
    int turn, steps;
};

// No bend is sharper than a sixth of a circle, so each rail touches only the two that it joins. Stations lie on
// straight track.
std::vector<Hex> Walk(Hex start, Hex ahead, int side, std::initializer_list<Stretch> stretches) {
    std::vector<Hex> track{start};
    for (auto [turn, steps] : stretches)
        for (int step = 0; step < steps; ++step) track.push_back(track.back() + ahead.Rotate((6 + side * turn) % 6));
    return track;
}

// Trains start at the far station, where the new goods are.
Crossing Lay(Hex near, Reach reach, int length, Hex ahead, int side) {
    if (reach == Reach::Loop) {
        auto track = Walk(near, ahead, side, {{0, 1}, {1, length - 3}, {2, 1}, {3, 2}, {4, length - 3}, {5, 1}});
        std::ranges::rotate(track, track.begin() + std::ssize(track) / 2);
        return {reach, near, track.front(), track};
    }
    // The bend leaves room for a mountain between the two stations.
    auto track = Walk(near, ahead, side, {{0, length / 2}, {1, length - length / 2}});
    std::ranges::reverse(track);
    const Hex far = track.front();
    if (reach == Reach::Tunnels) {
        track.insert(track.begin(), far + (far - track[1]));
        track.push_back(near - ahead);
    }
    return {reach, near, far, track};
}

float DegreesTo(Hex from, Hex neighbour) { return static_cast<float>(60 * from.FindDirection(neighbour)); }

}  // namespace

std::vector<Crossing> Crossing::From(Hex near, Reach reach, int length) {
    std::vector<Crossing> ways;
    for (Hex ahead : Hex().Neighbours())
        if (reach == Reach::Sea)
            for (int steps : {seaWidth, seaWidth + 1, seaWidth + 2})
                ways.push_back({reach, near, near + ahead * steps});
        else
            for (int side : {1, -1}) ways.push_back(Lay(near, reach, length, ahead, side));
    return ways;
}

void Crossing::Describe(MapData& map) const {
    if (reach == Reach::Sea) {
        map.portData.push_back({{near.q, near.r}, sector});
        map.portData.push_back({{far.q, far.r}});
    }
    for (std::size_t i = 0; i < track.size(); ++i) {
        const bool isEnd = reach != Reach::Loop && i + 1 == track.size();
        auto& rail = map.railroadData.emplace_back();
        rail.q = track[i].q, rail.r = track[i].r;
        rail.railroadIndex = sector;
        rail.targetRotation =
            isEnd ? DegreesTo(track[i - 1], track[i]) : DegreesTo(track[i], track[(i + 1) % track.size()]);
        rail.isFirstStation = rail.isClockwise = track[i] == far;
        if (track[i] == near || track[i] == far) rail.maxTrainCount = trains;
    }
}

}  // namespace mapwright
