#pragma once
#include <vector>

#include "engine/base/EnumNames.h"
#include "world/map/MapData.h"

namespace mapwright {

// How the goods of a sector reach the city.
enum class Reach {
    Land,     // like those of the previous sector
    Loop,     // by trains on a closed loop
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
    std::vector<Hex> track = {};  // in the order in which trains pass it, with stations and tunnels
    int sector = 0;
    int trains = 1;

    // All crossings that can start at a hex. `length` is that of a track, in steps from station to station.
    static std::vector<Crossing> From(Hex near, Reach reach, int length);

    bool IsTunnel(Hex hex) const { return reach == Reach::Tunnels && (hex == track.front() || hex == track.back()); }
    // Adds what its ports, stations and rails need besides their places, except the courses of boats.
    void Describe(MapData& map) const;
};

}  // namespace mapwright
