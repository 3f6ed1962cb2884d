#include "features/capture/bots/CtBotBrain.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/WeightedBag.h"
#include "services/core/ids/ContentNames.h"

namespace mapwright {
namespace {

constexpr int HEX_CAPTURE_LIMIT = 3;

}  // namespace

CtBotBrain::CtBotBrain(std::string botId, CtBotGroupAttackConfig attackConfig, const CtBotView& view)
    : botId_(std::move(botId)), attackConfig_(attackConfig), view_(view) {}

const HexTile* CtBotBrain::FindAction() {
    WeightedBag<Choice> choices;
    choices.Add(&CtBotBrain::CaptureEnemyTile, static_cast<float>(attackConfig_.bot));
    choices.Add(&CtBotBrain::CaptureNeutralTile, static_cast<float>(attackConfig_.neutral));
    choices.Add(&CtBotBrain::CapturePlayerTile, static_cast<float>(attackConfig_.player));
    while (auto choice = choices.GetOrDefault(view_.chance)) {
        if (auto* tile = (this->*choice)()) return tile;
        choices.Remove(choice);
    }
    if (!std::exchange(hasComplained_, true)) Log::Error("CtBotBrain", "Failed to find bot action");
    return nullptr;
}

int CtBotBrain::CountOwnNeighbours(const HexTile& tile) const {
    int count = 0;
    for (int direction = 0; direction < 6; ++direction)
        if (auto* neighbour = view_.map.Neighbour(tile, direction)) count += neighbour->owner == botId_;
    return count;
}

// Returns one of the rivals' hexes with the most neighbours owned by this bot, at random.
const HexTile* CtBotBrain::CaptureEnemyTile() {
    std::vector<const HexTile*> best;
    int most = 1;
    for (auto& tile : view_.map.Tiles()) {
        if (!tile.IsRivals() || tile.isHome || tile.owner == botId_) continue;
        const int neighbours = CountOwnNeighbours(tile);
        if (neighbours < most) continue;
        const auto captured = capturedTiles_.find(tile.hex);
        if (captured != capturedTiles_.end() && captured->second >= HEX_CAPTURE_LIMIT) continue;
        if (neighbours > most) best.clear();
        most = neighbours;
        best.push_back(&tile);
    }
    if (best.empty()) return nullptr;
    auto* tile = Random::Pick(best, view_.chance);
    ++capturedTiles_[tile->hex];
    return tile;
}

const HexTile* CtBotBrain::CapturePlayerTile() {
    std::vector<const HexTile*> playerTiles;
    for (auto& tile : view_.map.Tiles())
        if (tile.owner == CtConstants::Global::PLAYER_ID && !tile.isHome && CountOwnNeighbours(tile) > 0)
            playerTiles.push_back(&tile);
    return playerTiles.empty() ? nullptr : Random::Pick(playerTiles, view_.chance);
}

const HexTile* CtBotBrain::CaptureNeutralTile() {
    if (auto* tile = FindOnPriorityPaths()) return tile;
    if (auto* tile = FindOnChains()) return tile;
    return FindAmongMostNeighbours();
}

const HexTile* CtBotBrain::FirstCapturable(const TilePath& path) const {
    const auto tile =
        std::ranges::find_if(path, [&](auto* each) { return !each->open && CountOwnNeighbours(*each) > 0; });
    return tile == path.end() ? nullptr : *tile;
}

// Tries the shortest path first, and removes paths on which the bot can't capture anything now.
const HexTile* CtBotBrain::FindOnPriorityPaths() {
    auto& paths = view_.lines.PriorityPaths(botId_);
    while (!paths.empty()) {
        const auto shortest = std::ranges::min_element(paths, {}, &TilePath::size);
        if (auto* tile = FirstCapturable(*shortest)) return tile;
        paths.erase(shortest);
    }
    return nullptr;
}

// Tries the chains that supply the bot's cities: those with the most open buildings first and, among equals, the
// shortest first.
const HexTile* CtBotBrain::FindOnChains() {
    std::vector<const ProductionChain*> chains;
    for (auto* building : view_.owners.BuildingsOf(botId_))
        for (auto* chain : view_.graph.ChainsTo(*building))
            if (std::ranges::count(chains, chain) == 0 && chain->IsPathCanBeCaptured(botId_)) chains.push_back(chain);
    std::ranges::stable_sort(chains, {}, [](const ProductionChain* chain) {
        return std::pair(-std::ranges::count(chain->buildings, true, &Building::open), chain->path.size());
    });
    for (auto* chain : chains)
        if (auto* tile = FirstCapturable(chain->path)) return tile;
    return nullptr;
}

// Returns the free hex with the most neighbours owned by this bot, or the first of them if there are several.
const HexTile* CtBotBrain::FindAmongMostNeighbours() {
    const HexTile* best = nullptr;
    int most = 0;
    for (auto& tile : view_.map.Tiles()) {
        if (tile.owner != botId_) continue;
        for (int direction = 0; direction < 6; ++direction) {
            auto* neighbour = view_.map.Neighbour(tile, direction);
            if (!neighbour || !neighbour->owner.empty()) continue;
            if (const int touching = CountOwnNeighbours(*neighbour); touching > most) {
                most = touching;
                best = neighbour;
            }
        }
    }
    return best;
}

}  // namespace mapwright
