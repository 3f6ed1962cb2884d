#pragma once
#include <optional>
#include <queue>
#include <unordered_map>
#include <vector>

#include "world/map/Hex.h"

namespace mapwright {

class Map;

// A path over neighbouring hexes, both ends included.
struct HexPath {
    std::vector<Hex> hexes;
    int cost = 0;  // of all hexes but the first
};

// Looks for a path from origin to target. `links(hex)` returns the hexes that can be entered from a hex, `cost(hex)`
// what it costs to enter one. A hex keeps the cost at which it was first reached, so the path need not be the cheapest.
template <class Links, class Cost>
std::optional<HexPath> TryFindPath(Hex origin, Hex target, Links links, Cost cost) {
    struct Step {
        Hex from;
        int cost;
    };
    struct Candidate {
        Hex hex;
        int cost, order;
        bool operator<(const Candidate& other) const {
            return cost != other.cost ? cost > other.cost : order > other.order;
        }
    };
    std::unordered_map<Hex, Step> reached{{origin, {origin, 0}}};
    std::priority_queue<Candidate> frontier;
    frontier.push({origin, 0, 0});
    while (!frontier.empty() && frontier.top().hex != target) {
        Candidate current = frontier.top();
        frontier.pop();
        for (Hex next : links(current.hex)) {
            int total = current.cost + cost(next);
            if (total >= current.cost && reached.try_emplace(next, Step{current.hex, total}).second)
                frontier.push({next, total, static_cast<int>(reached.size())});
        }
    }
    if (frontier.empty()) return {};
    HexPath path{{target}, reached.at(target).cost};
    while (path.hexes.back() != origin) path.hexes.push_back(reached.at(path.hexes.back()).from);
    return HexPath{{path.hexes.rbegin(), path.hexes.rend()}, path.cost};
}

// Returns the neighbouring hexes that a walker can enter from a hex. Only the target may hold a building.
std::vector<Hex> WaysFrom(const Map& map, Hex hex, std::optional<Hex> target = {});

// Finds a path for a walker on the main map, over open hexes without buildings, railway tracks included. Both ends may
// hold buildings.
std::optional<HexPath> FindPath(const Map& map, Hex origin, Hex target);

}  // namespace mapwright
