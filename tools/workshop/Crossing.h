#pragma once
#include <vector>

#include "engine/base/EnumNames.h"
#include "world/map/MapData.h"

namespace mapwright {

// How the goods of a sector come to the city.
enum class Reach {
    Land,     // as those of the sector before
    Loop,     // by trains that go round
    Line,     // by trains on a track with two ends
    Tunnels,  // by trains that leave through one tunnel and come back through the other
    Sea,      // by boats: the sector is an island
};
constexpr auto NamesOf(Reach) {
    using enum Reach;
    return EnumNames<Reach>({{Land, "Land"}, {Loop, "Loop"}, {Line, "Line"}, {Tunnels, "Tunnels"}, {Sea, "Sea"}});
}

// Two stations and their track, or two ports. The near end sees the city, the far one lies in the sector.
struct Crossing {
    static constexpr int seaWidth = 4;  // steps from port to port, at least

    Reach reach = Reach::Land;
    Hex near, far;
    std::vector<Hex> track = {};  // as trains pass it, with stations and tunnels
    int sector = 0;
    int trains = 1;

    // All ways in which it can leave a hex. The length is that of a track, in steps from station to station.
    static std::vector<Crossing> From(Hex near, Reach reach, int length);

    bool IsTunnel(Hex hex) const { return reach == Reach::Tunnels && (hex == track.front() || hex == track.back()); }
    // Adds what its buildings need beside their places, but for the courses of boats.
    void Describe(MapData& map) const;
};

}  // namespace mapwright
