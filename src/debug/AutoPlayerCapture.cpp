#include <set>

#include "debug/AutoPlayer.h"
#include "features/capture/bots/ProductionChainGraph.h"
#include "features/capture/machine/RoyalMachine.h"
#include "features/goals/GoalService.h"
#include "features/rewards/RewardService.h"
#include "services/core/ids/ContentNames.h"
#include "services/query/Query.h"

namespace mapwright {
namespace {

// The price of one unit of some goods, and the land that the player still needs to bring it to their city.
struct Venture {
    double price;
    std::set<const HexTile*> lacking;
};

bool BelongsToPlayer(const HexTile& tile) { return tile.owner == CtConstants::Global::PLAYER_ID; }

bool IsMade(ResourceId goods, const Buildings& buildings, const Map& map) {
    return std::ranges::any_of(buildings.All(), [&](const Building& building) {
        return building.generator && building.data->producedResource == goods && BelongsToPlayer(map.At(building.hex));
    });
}

// Returns a venture for each step of a chain whose goods could go to the city. Stops at a step that also needs goods
// from outside the chain which the player doesn't make.
std::vector<Venture> VenturesOf(const ProductionChain& chain, const Building& city, const ProductionChainGraph& graph,
                                const ResourcePriceCalculator& prices, const std::function<bool(ResourceId)>& isMade) {
    std::vector<Venture> ventures;
    std::set<const HexTile*> lacking;
    const auto need = [](std::set<const HexTile*>& land, const TilePath& line) {
        for (auto* tile : line)
            if (!BelongsToPlayer(*tile)) land.insert(tile);
    };
    const Building* last = nullptr;
    for (auto* maker : chain.buildings) {
        const auto* line = last ? graph.TryGetTilePath(last->hex, maker->hex) : nullptr;
        const bool isFed = std::ranges::all_of(maker->data->consumedResources, [&](auto& input) {
            return (last && input.resource == last->data->producedResource) || isMade(input.resource);
        });
        if (!maker->generator || !isFed || (last && !line)) break;
        if (line) need(lacking, *line);
        last = maker;
        if (auto* toCity = graph.TryGetTilePath(maker->hex, city.hex)) {
            const auto price = prices.CalculateAmountWithMaxCity(maker->data->producedResource, {maker->id, 1}, 1);
            need(ventures.emplace_back(static_cast<double>(price), lacking).lacking, *toCity);
        }
    }
    return ventures;
}

// Returns the next hex to take for a goal that asks for a building or a line. It lies under the line that lacks the
// fewest hexes.
const HexTile* LandForGoal(const Buildings& buildings, const ProductionChainGraph& graph,
                           const std::function<bool(const Building&, const Building&)>& isAskedFor) {
    const HexTile* next = nullptr;
    std::size_t fewest = std::numeric_limits<std::size_t>::max();
    for (auto& one : buildings.All())
        for (auto& other : buildings.All()) {
            auto* line = graph.TryGetTilePath(one.hex, other.hex);
            if (!line || !isAskedFor(one, other)) continue;
            const auto lacking = From(*line).Where([](auto* tile) { return !BelongsToPlayer(*tile); }).ToVector();
            const auto beside = std::ranges::find(lacking, true, &HexTile::allowOpen);
            if (beside != lacking.end() && lacking.size() < fewest)
                std::tie(fewest, next) = std::pair(lacking.size(), *beside);
        }
    return next;
}

}  // namespace

bool AutoPlayer::RollMachine() {
    auto& machine = scene_.Get<RoyalMachine>();
    const auto unseen = scene_.Get<RewardService>().HideWindows();
    RoyalMachineRoll roll;
    machine.TakeIncome();
    if (machine.TryRoll(RoyalMachineRollMode::X1, roll).IsRefused()) return false;
    Note(fmt::format("rolls {} {}", roll.reward.Amount, roll.reward.ConfigId()));
    return true;
}

const HexTile* AutoPlayer::LandThatPaysMost() const {
    auto& graph = scene_.Get<ProductionChainGraph>();
    auto& prices = scene_.Get<ITilePriceCalculationService>();
    const auto city = std::ranges::find_if(graph.Cities(), [&](auto* building) { return IsOwnedByPlayer(*building); });
    const auto isMade = [&](ResourceId goods) { return IsMade(goods, buildings_, scene_.Get<Map>()); };
    const HexTile* next = nullptr;
    double highest = 0;
    for (auto* chain : graph.ChainsTo(**city)) {
        double earned = 0;
        for (auto& venture : VenturesOf(*chain, **city, graph, scene_.Get<ResourcePriceCalculator>(), isMade)) {
            double cost = 0;
            const HexTile* beside = nullptr;
            for (auto* tile : venture.lacking) {
                cost += static_cast<double>(prices.CalculateNextTilePrice(*tile).amount);
                if (tile->allowOpen) beside = tile;
            }
            if (venture.lacking.empty()) earned = std::max(earned, venture.price);
            if (const double gain = (venture.price - earned) / cost; beside && gain > highest)
                std::tie(highest, next) = std::pair(gain, beside);
        }
    }
    return next;
}

// Takes land that a goal asks for, or else the land that brings the most for its price. Once no land brings
// more income, takes any.
bool AutoPlayer::CaptureForGoods() {
    auto& graph = scene_.Get<ProductionChainGraph>();
    const auto isAskedFor = [this](const Building& one, const Building& other) {
        return IsAskedFor([&](const GoalInfo& goal) {
            return (goal.type == GoalStrategy::OPEN_BUILDING && goal.BuildingNGuid() == other.data->guid) ||
                   (goal.type == GoalStrategy::CONNECT_BUILDINGS && goal.BuildingNGuid() == one.data->guid &&
                    goal.BuildingMGuid() == other.data->guid);
        });
    };
    const auto* next = LandForGoal(buildings_, graph, isAskedFor);
    if (!next) next = LandThatPaysMost();
    if (!next) return OpenHex();
    if (scene_.Get<OpenHexCommand>().TryOpenHex(next->hex) != Refusal::None) return false;
    Note(fmt::format("captures hex ({}, {})", next->hex.q, next->hex.r));
    return true;
}

}  // namespace mapwright
