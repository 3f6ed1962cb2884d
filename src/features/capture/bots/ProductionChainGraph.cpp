#include "features/capture/bots/ProductionChainGraph.h"

#include <algorithm>

#include "services/query/Query.h"
#include "world/connections/ConnectionBlocker.h"
#include "world/connections/DragCamera.h"
#include "world/connections/MapConnectionInput.h"

namespace mapwright {
namespace {

constexpr int impassable = std::numeric_limits<int>::max();

// The greatest length of a line, in hexes: about as far as the player can see when zoomed out.
const int reach = static_cast<int>(DragCamera::SizeRange().max) / 2;

ResourceId ProductOf(const Building& producer) { return producer.data->producedResource; }

bool IsTrader(const Building& building) {
    return building.Type() == BuildingTypes::City || building.Type() == BuildingTypes::Warehouse;
}

}  // namespace

bool ProductionChain::IsPathCanBeCaptured(std::string_view botId) const {
    return std::ranges::all_of(path, [&](auto* tile) { return tile->owner.empty() || tile->owner == botId; });
}

void ProductionChainGraph::Build() {
    for (auto& building : buildings_.All()) {
        if (building.Type() == BuildingTypes::City) cities_.push_back(&building);
        if (!IsTrader(building))
            for (auto* storage : building.connectable.inTransfers) consumers_[storage->Resource()].push_back(&building);
    }
    for (auto& building : buildings_.All())
        if (IsTrader(building) || IsProducer(building.Type()))
            for (Hex hex : Hex::Spiral(building.hex, reach))
                if (auto* other = buildings_.TryGetBuilding(hex)) AddLine(building, *other);

    for (auto& building : buildings_.All()) {
        if (building.Type() != BuildingTypes::Mine) continue;
        auto chain = FindChainOf(building);
        if (!chain) continue;
        auto& kept = chains_.emplace_back(*std::move(chain));
        for (auto* city : cities_)
            if (CanReach(kept, *city)) cityChains_[city].push_back(&kept);
    }
}

void ProductionChainGraph::AddLine(const Building& from, const Building& to) {
    using enum BuildingTypes;
    if (from.Type() == City || to.Type() == Quest || to.Type() == Goal || !MapConnectionInput::CanReceive(from, to))
        return;
    const auto land = FindLandUnderLine(map_, from, to);
    if (!land) return;
    auto& tiles = land_[{from.place, to.place}];
    for (Hex hex : *land) tiles.push_back(map_.Find(hex));
    lines_[from.hex].push_back(to.hex);
    if (to.Type() == Warehouse) lines_[to.hex].push_back(from.hex);
}

// Goes from consumer to consumer, always to the one that is cheapest to reach, and never back to a building that is
// already in the chain.
std::optional<ProductionChain> ProductionChainGraph::FindChainOf(Building& mine) const {
    std::vector<Hex> way{mine.hex};
    std::vector<const Building*> visited{&mine};
    do {
        auto& last = *visited.back();
        const auto consumers = NewConsumersOf(last, visited);
        if (consumers.empty()) break;
        auto* next = CheapestToReach(last, consumers);
        if (!next) return std::nullopt;
        auto& hexes = FindWay(last, *next, CityWeight::Heavy)->hexes;
        way.insert(way.end(), hexes.begin() + 1, hexes.end());
        visited.push_back(next);
    } while (IsProducer(visited.back()->Type()));
    return ChainAlong(way);
}

// Sorted by distance, nearest first.
std::vector<const Building*> ProductionChainGraph::NewConsumersOf(const Building& producer,
                                                                  const std::vector<const Building*>& visited) const {
    std::vector<const Building*> consumers;
    if (const auto all = consumers_.find(ProductOf(producer)); all != consumers_.end())
        std::ranges::copy_if(all->second, std::back_inserter(consumers),
                             [&](auto* building) { return std::ranges::count(visited, building) == 0; });
    std::ranges::stable_sort(consumers, {}, [&](auto* building) { return building->hex.Distance(producer.hex); });
    return consumers;
}

const Building* ProductionChainGraph::CheapestToReach(const Building& producer,
                                                      const std::vector<const Building*>& consumers) const {
    const Building* best = nullptr;
    int cheapest = impassable;
    for (auto* consumer : consumers) {
        auto& way = FindWay(producer, *consumer, CityWeight::Heavy);
        if (!way || way->cost >= cheapest) continue;
        cheapest = way->cost;
        best = consumer;
        if (cheapest == 0) break;
    }
    return best;
}

ProductionChain ProductionChainGraph::ChainAlong(const std::vector<Hex>& way) const {
    ProductionChain chain;
    for (std::size_t i = 0; i < way.size(); ++i) {
        chain.buildings.push_back(buildings_.TryGetBuilding(way[i]));
        if (i == 0) continue;
        if (auto* tiles = TryGetTilePath(way[i - 1], way[i])) std::ranges::copy(*tiles, std::back_inserter(chain.path));
    }
    return chain;
}

bool ProductionChainGraph::CanReach(const ProductionChain& chain, const Building& city) const {
    return std::ranges::any_of(chain.buildings | std::views::reverse, [&](auto* building) {
        return IsProducer(building->Type()) && FindWay(*building, city, CityWeight::Heavy);
    });
}

int ProductionChainGraph::StepCost(Hex target, Hex entered, ResourceId resource, CityWeight weight) const {
    auto* building = buildings_.TryGetBuilding(entered);
    if (!building) return impassable;
    const int distance = entered.Distance(target);
    const auto consumers = consumers_.find(resource);
    const bool isLastInChain = consumers == consumers_.end();
    if (building->Type() == BuildingTypes::City) return isLastInChain ? 0 : static_cast<int>(weight) + distance;
    if (building->Type() == BuildingTypes::Warehouse) return distance + 1000;
    return !isLastInChain && std::ranges::count(consumers->second, building) > 0 ? distance : impassable;
}

const std::optional<HexPath>& ProductionChainGraph::FindWay(const Building& producer, const Building& target,
                                                            CityWeight weight) const {
    auto [entry, isNew] = ways_.try_emplace({producer.place, target.place, weight});
    if (!isNew) return entry->second;
    const auto cost = [&](Hex hex) { return StepCost(target.hex, hex, ProductOf(producer), weight); };
    const auto links = [&](Hex hex) {
        std::vector<Hex> open;
        if (auto lines = lines_.find(hex); lines != lines_.end())
            std::ranges::copy_if(lines->second, std::back_inserter(open),
                                 [&](Hex next) { return cost(next) < impassable; });
        return open;
    };
    return entry->second = TryFindPath(producer.hex, target.hex, links, cost);
}

const ProductionChain* ProductionChainGraph::FindChain(const Building& start) const {
    return From(chains_).FirstOrDefault(
        [&](const ProductionChain& chain) { return chain.buildings.front() == &start; });
}

const std::vector<const ProductionChain*>& ProductionChainGraph::ChainsTo(const Building& city) const {
    static const std::vector<const ProductionChain*> none;
    const auto chains = cityChains_.find(&city);
    return chains == cityChains_.end() ? none : chains->second;
}

const TilePath* ProductionChainGraph::TryGetTilePath(Hex from, Hex to) const {
    const auto tiles = land_.find({map_.At(from).building, map_.At(to).building});
    return tiles == land_.end() ? nullptr : &tiles->second;
}

TilePath ProductionChainGraph::TryGetTilePath(const std::vector<Hex>& way) const {
    TilePath all;
    for (std::size_t i = 1; i < way.size(); ++i) {
        auto* tiles = TryGetTilePath(way[i - 1], way[i]);
        if (!tiles) break;
        for (auto* tile : *tiles)
            if (std::ranges::count(all, tile) == 0) all.push_back(tile);
    }
    return all;
}

bool ProductionChainGraph::IsPathBetweenAlreadyCaptured(Hex from, Hex to, std::string_view botId) const {
    auto* tiles = TryGetTilePath(from, to);
    return tiles && std::ranges::all_of(*tiles, [&](auto* tile) { return tile->owner == botId; });
}

}  // namespace mapwright
