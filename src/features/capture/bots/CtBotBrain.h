#pragma once
#include <random>
#include <unordered_map>

#include "features/capture/bots/CtBotBuildingConnectionService.h"
#include "features/capture/record/CtConfig.h"

namespace mapwright {

// What bots see of the map when they choose a hex.
struct CtBotView {
    const Map& map;
    const CtMapBuildingInfo& owners;
    const ProductionChainGraph& graph;
    CtBotBuildingConnectionService& lines;
    std::mt19937_64& chance;
};

// Chooses the hex that a bot captures in its turn: a rival's, nobody's or the player's, by the weights of its group.
// A choice that finds no hex gives way to the others.
class CtBotBrain {
public:
    CtBotBrain(std::string botId, CtBotGroupAttackConfig attackConfig, const CtBotView& view);

    // Nullptr when there is none at all.
    const HexTile* FindAction();

private:
    using Choice = const HexTile* (CtBotBrain::*)();
    const HexTile* CaptureEnemyTile();
    const HexTile* CaptureNeutralTile();
    const HexTile* CapturePlayerTile();

    const HexTile* FindOnPriorityPaths();
    const HexTile* FindOnChains();
    const HexTile* FindAmongMostNeighbours();
    const HexTile* FirstCapturable(const TilePath& path) const;
    int CountOwnNeighbours(const HexTile& tile) const;

    std::string botId_;
    CtBotGroupAttackConfig attackConfig_;
    CtBotView view_;
    std::unordered_map<Hex, int> capturedTiles_;  // how often it took a hex from another bot in this visit
    bool hasComplained_ = false;                  // once in a visit, in which it may owe hundreds of turns
};

}  // namespace mapwright
