#pragma once
#include <deque>
#include <map>
#include <optional>
#include <unordered_map>
#include <vector>

#include "world/economy/Buildings.h"
#include "world/map/Pathfinding.h"

namespace mapwright {

// Hexes under a line, from one end to the other.
using TilePath = std::vector<const HexTile*>;

// A mine and the buildings that its goods pass through, until no further building processes them.
struct ProductionChain {
    std::vector<Building*> buildings;
    TilePath path;  // the land under all its lines

    const Building& End() const { return *buildings.back(); }
    // False if any of its land belongs to another owner.
    bool IsPathCanBeCaptured(std::string_view botId) const;
};

// What the buildings of a level could produce together, whoever owns them: which building can supply which other one
// over a straight line, where the production chains run, and which cities they reach. The bots use it for planning. It
// depends only on the level, so it is built once, and `FindWay` caches its results.
class ProductionChainGraph {
public:
    // The extra cost of taking goods to a city although another building could still process them.
    enum class CityWeight { None, Heavy = 100'000 };

    ProductionChainGraph(const Map& map, Buildings& buildings) : map_(map), buildings_(buildings) {}

    void Build();

    const ProductionChain* FindChain(const Building& start) const;  // nullptr if none starts there
    // The chains whose goods can reach the city.
    const std::vector<const ProductionChain*>& ChainsTo(const Building& city) const;
    const std::vector<Building*>& Cities() const { return cities_; }

    // Returns the hexes of the buildings through which a producer's goods can reach another building, or nothing if
    // they can't.
    const std::optional<HexPath>& FindWay(const Building& producer, const Building& target, CityWeight weight) const;
    const TilePath* TryGetTilePath(Hex from, Hex to) const;  // nullptr where no line is possible
    // The land under all lines of a way, each hex once; it ends before the first line that isn't possible.
    TilePath TryGetTilePath(const std::vector<Hex>& way) const;
    bool IsPathBetweenAlreadyCaptured(Hex from, Hex to, std::string_view botId) const;

private:
    void AddLine(const Building& from, const Building& to);
    std::optional<ProductionChain> FindChainOf(Building& mine) const;
    std::vector<const Building*> NewConsumersOf(const Building& producer,
                                                const std::vector<const Building*>& visited) const;
    const Building* CheapestToReach(const Building& producer, const std::vector<const Building*>& consumers) const;
    ProductionChain ChainAlong(const std::vector<Hex>& way) const;
    bool CanReach(const ProductionChain& chain, const Building& city) const;
    int StepCost(Hex target, Hex entered, ResourceId resource, CityWeight weight) const;

    const Map& map_;
    Buildings& buildings_;
    std::map<ResourceId, std::vector<Building*>> consumers_;  // except cities and warehouses, which take anything
    std::vector<Building*> cities_;
    std::unordered_map<Hex, std::vector<Hex>> lines_;
    std::map<std::pair<int, int>, TilePath> land_;  // under a line, by the `place` of the buildings at its ends
    std::deque<ProductionChain> chains_;
    std::map<const Building*, std::vector<const ProductionChain*>> cityChains_;
    mutable std::map<std::tuple<int, int, CityWeight>, std::optional<HexPath>> ways_;
};

}  // namespace mapwright
