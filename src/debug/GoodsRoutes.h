#pragma once
#include <deque>
#include <unordered_map>

#include "engine/flow/Event.h"
#include "services/core/ids/ResourceIds.h"

namespace mapwright {

struct Building;
class Buildings;
class ConnectionsService;
struct HexTile;
class Map;
struct MapRules;
class Signals;
struct Transport;

// Finds out where the goods of each building should go: to which building, and over which lines, stations and ports. It
// knows the map as it was at the latest `LookAgain`.
class GoodsRoutes {
public:
    struct Hop {
        Building* to;
        bool isByVehicle = false;  // otherwise along a line
        bool operator==(const Hop&) const = default;
    };
    using Way = std::vector<Hop>;  // from a producer to the building that wants its goods
    using IsAskedFor = std::function<bool(const Building& from, const Way& way)>;

    // Ways for which `isAskedFor` is true come before all others.
    GoodsRoutes(const Map& map, const MapRules& rules, Buildings& buildings, const ConnectionsService& connections,
                const Transport* transport, Signals& signals, IsAskedFor isAskedFor);

    void LookAgain();
    // Returns the best way, and then the ways to factories that nobody would serve otherwise.
    std::vector<Way> WantedWays(Building& from);

private:
    struct Sight {
        Building* to;
        std::vector<const HexTile*> land;
    };

    const std::vector<Sight>& SightsFrom(const Building& start);
    std::vector<Building*> LineEnds(const Building& start);
    const std::deque<Way>& WaysFrom(Building& from);
    const Way& BestWay(Building& from);  // empty when nobody wants its goods
    bool MustServe(const Building& from, const Way& way);
    int ValueOf(const Building& from, const Way& way);
    bool IsOwnedByPlayer(const Building& building) const;

    const Map& map_;
    const MapRules& rules_;
    Buildings& buildings_;
    const ConnectionsService& connections_;
    const Transport* transport_;  // nullptr on a map without trains and boats
    IsAskedFor isAskedFor_;
    std::unordered_map<const Building*, std::vector<Sight>> sights_;
    std::unordered_map<const Building*, std::deque<Way>> ways_;  // as of the latest look, like `bestWays_`
    std::unordered_map<const Building*, Way> bestWays_;
    Connection villageGone_;
};

}  // namespace mapwright
