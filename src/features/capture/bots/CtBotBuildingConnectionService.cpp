#include "features/capture/bots/CtBotBuildingConnectionService.h"

#include <algorithm>

#include "services/core/ids/ContentNames.h"
#include "world/connections/ConnectionBlocker.h"
#include "world/economy/OpenHexCommand.h"

namespace mapwright {
namespace {

template <class Pointer>
std::vector<Pointer> NearestFirst(std::vector<Pointer> buildings, Hex hex) {
    std::ranges::stable_sort(buildings, {}, [=](auto* building) { return building->hex.Distance(hex); });
    return buildings;
}

}  // namespace

CtBotBuildingConnectionService::CtBotBuildingConnectionService(const Map& map, Buildings& buildings,
                                                               const CtMapBuildingInfo& owners,
                                                               const ProductionChainGraph& graph,
                                                               ConnectionsService& connections, Signals& signals)
    : map_(map), buildings_(buildings), owners_(owners), graph_(graph), connections_(connections) {
    listeners_.Add(signals.Get<CtMapOpenTileSignal>().Connect([this](auto& capture) { BreakLinesOver(capture.hex); }));
    listeners_.Add(connections.ConnectionAdded.Connect([this](auto& line) { Register(line); }));
    listeners_.Add(connections.ConnectionBroke.Connect([this](auto& line) { landUnderLines_.erase(line.id); }));
}

void CtBotBuildingConnectionService::Initialize() {
    for (auto& line : connections_.AllConnections()) Register(*line);
}

void CtBotBuildingConnectionService::Register(const MapConnection& line) {
    const std::vector ends{line.from->hex, line.to->hex};
    landUnderLines_[line.id] = FindLandUnderLine(map_, *line.from, *line.to).value_or(ends);
}

void CtBotBuildingConnectionService::BreakLinesOver(Hex captured) {
    std::vector<ConnectionId> broken;
    for (auto& [line, land] : landUnderLines_)
        if (std::ranges::count(land, captured) > 0) broken.push_back(line);
    for (auto line : broken) connections_.Break(line);
}

void CtBotBuildingConnectionService::BreakLinesOf(std::string_view botId) {
    std::vector<ConnectionId> own;
    for (auto& line : connections_.AllConnections())
        if (owners_.IsOwner(botId, *line->from)) own.push_back(line->id);
    for (auto line : own) connections_.Break(line);
}

std::vector<TilePath>& CtBotBuildingConnectionService::PriorityPaths(std::string_view botId) {
    return priorityPaths_[std::string(botId)];
}

void CtBotBuildingConnectionService::RecalculateBotConnections(std::string_view botId, BotLines lines) {
    if (botId.empty() || botId == CtConstants::Global::PLAYER_ID) return;
    // Keep the buildings in the map's order: the order of capture isn't saved, so lines laid in that order would differ
    // after a visit to the main map.
    std::vector<const Building*> captured;
    for (auto& building : buildings_.All())
        if (owners_.IsOwner(botId, building)) captured.push_back(&building);
    if (captured.empty()) return;
    std::vector<const Building*> cities;
    std::ranges::copy_if(captured, std::back_inserter(cities),
                         [](auto* building) { return building->Type() == BuildingTypes::City; });
    PriorityPaths(botId).clear();
    BreakLinesOf(botId);
    for (auto* building : captured) {
        auto* chain = graph_.FindChain(*building);
        if (!chain) continue;
        PlanOutput(*chain, botId);
        const auto links = FindLinks(*chain, NearestFirst(cities, chain->End().hex), botId);
        if (lines == BotLines::Broken) continue;
        for (auto [from, to] : links)
            connections_.Create(*buildings_.TryGetBuilding(from), *buildings_.TryGetBuilding(to));
    }
}

// A bot that holds the end of a chain wants the land from there to the nearest city in reach, whoever owns that city.
void CtBotBuildingConnectionService::PlanOutput(const ProductionChain& chain, std::string_view botId) {
    auto& end = chain.End();
    if (!owners_.IsOwner(botId, end)) return;
    for (auto* city : NearestFirst(graph_.Cities(), end.hex)) {
        auto& way = graph_.FindWay(end, *city, ProductionChainGraph::CityWeight::Heavy);
        if (!way) continue;
        if (!graph_.IsPathBetweenAlreadyCaptured(end.hex, city->hex, botId))
            PriorityPaths(botId).push_back(graph_.TryGetTilePath(way->hexes));
        return;
    }
}

// Returns the lines along the chain, from its start to the end of the bot's land, and those to one of the bot's cities
// from the last producer that can reach one.
CtBotBuildingConnectionService::Links CtBotBuildingConnectionService::FindLinks(
    const ProductionChain& chain, const std::vector<const Building*>& cities, std::string_view botId) {
    Links links;
    auto& buildings = chain.buildings;
    std::size_t held = 0;
    for (; held + 1 < buildings.size(); ++held) {
        const Hex from = buildings[held]->hex, to = buildings[held + 1]->hex;
        if (!graph_.IsPathBetweenAlreadyCaptured(from, to, botId)) break;
        links.push_back({from, to});
    }
    for (auto place = static_cast<std::ptrdiff_t>(held); place >= 0; --place) {
        auto& producer = *buildings[static_cast<std::size_t>(place)];
        if (!IsProducer(producer.Type())) continue;
        for (auto* city : cities)
            if (TryAddWayToCity(links, chain, producer, *city, botId)) return links;
    }
    return links;
}

bool CtBotBuildingConnectionService::TryAddWayToCity(Links& links, const ProductionChain& chain,
                                                     const Building& producer, const Building& city,
                                                     std::string_view botId) {
    auto& way = graph_.FindWay(producer, city, ProductionChainGraph::CityWeight::None);
    if (!way) return false;
    Links found;
    for (std::size_t i = 1; i < way->hexes.size(); ++i) {
        const Hex from = way->hexes[i - 1], to = way->hexes[i];
        if (!graph_.IsPathBetweenAlreadyCaptured(from, to, botId)) {
            auto* land = graph_.TryGetTilePath(from, to);
            if (land && chain.IsPathCanBeCaptured(botId)) PriorityPaths(botId).push_back(*land);
            return false;
        }
        found.push_back({from, to});
    }
    links.insert(links.end(), found.begin(), found.end());
    return true;
}

}  // namespace mapwright
