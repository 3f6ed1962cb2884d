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

// Chooses the hex that a bot captures in its turn. Whether it is a rival's, a free one or the player's is random, by
// the weights of the bot's group. If there is no hex of the chosen kind, it tries the others.
class CtBotBrain {
public:
    CtBotBrain(std::string botId, CtBotGroupAttackConfig attackConfig, const CtBotView& view);

    // Returns nullptr if there is no hex to capture.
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
    bool hasComplained_ = false;                  // logs only once per visit, since it may begin with hundreds of turns
};

}  // namespace mapwright
