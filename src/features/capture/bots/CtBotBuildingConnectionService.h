#pragma once
#include <map>
#include <string>

#include "features/capture/bots/ProductionChainGraph.h"
#include "features/capture/map/CtMapBuildingInfo.h"
#include "world/connections/ConnectionsService.h"

namespace mapwright {

// Whether a bot's lines are laid again, or only removed for now.
enum class BotLines { Laid, Broken };

// Lays the lines of the bots, which never draw any themselves: after a bot has acted, it gets all the lines that it can
// have. Also breaks every line over a hex that changes hands, including the player's.
class CtBotBuildingConnectionService {
public:
    CtBotBuildingConnectionService(const Map& map, Buildings& buildings, const CtMapBuildingInfo& owners,
                                   const ProductionChainGraph& graph, ConnectionsService& connections,
                                   Signals& signals);

    void Initialize();  // when the lines of the level are restored

    void RecalculateBotConnections(std::string_view botId, BotLines lines);
    // The land that a bot has to capture next for its lines, as paths of hexes. The bot removes paths on which it can't
    // capture anything now.
    std::vector<TilePath>& PriorityPaths(std::string_view botId);

private:
    void Register(const MapConnection& line);
    void BreakLinesOver(Hex captured);
    void BreakLinesOf(std::string_view botId);
    void PlanOutput(const ProductionChain& chain, std::string_view botId);
    using Links = std::vector<std::pair<Hex, Hex>>;
    Links FindLinks(const ProductionChain& chain, const std::vector<const Building*>& cities, std::string_view botId);
    bool TryAddWayToCity(Links& links, const ProductionChain& chain, const Building& producer, const Building& city,
                         std::string_view botId);

    const Map& map_;
    Buildings& buildings_;
    const CtMapBuildingInfo& owners_;
    const ProductionChainGraph& graph_;
    ConnectionsService& connections_;
    std::map<ConnectionId, std::vector<Hex>> landUnderLines_;
    std::map<std::string, std::vector<TilePath>, std::less<>> priorityPaths_;
    Scope listeners_;
};

}  // namespace mapwright
