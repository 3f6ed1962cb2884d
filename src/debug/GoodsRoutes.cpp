#include "debug/GoodsRoutes.h"

#include <algorithm>

#include "features/transport/Transport.h"
#include "world/connections/ConnectionBlocker.h"
#include "world/connections/ConnectionsService.h"
#include "world/economy/GameplaySignals.h"
#include "world/map/MapRules.h"

namespace mapwright {
namespace {

constexpr Amount few = 15, enough = 60;  // goods in a factory: below `few`, then until `enough`, it comes before cities

}  // namespace

GoodsRoutes::GoodsRoutes(const Map& map, const MapRules& rules, Buildings& buildings,
                         const ConnectionsService& connections, const Transport* transport, Signals& signals,
                         IsAskedFor isAskedFor)
    : map_(map),
      rules_(rules),
      buildings_(buildings),
      connections_(connections),
      transport_(transport),
      isAskedFor_(std::move(isAskedFor)),
      // Lines can't cross a village until it is gone.
      villageGone_(signals.Get<DespawnBuildingSignal>().Connect([this](const DespawnBuildingSignal& gone) {
          if (gone.building.Type() == BuildingTypes::Village) sights_.clear();
      })) {}

void GoodsRoutes::LookAgain() {
    ways_.clear();
    bestWays_.clear();
}

bool GoodsRoutes::IsOwnedByPlayer(const Building& building) const {
    return rules_.IsOwnedByPlayer(map_.At(building.hex));
}

// Returns how important it is to send the goods this way, or 0 if they aren't wanted at its end.
int GoodsRoutes::ValueOf(const Building& from, const Way& way) {
    auto& receiver = *way.back().to;
    auto* storage = receiver.FindByResource(from.generator->out->Resource());
    if (!storage || storage->LimitReached() || std::ranges::count(receiver.connectable.inTransfers, storage) == 0)
        return 0;
    if (isAskedFor_(from, way)) return 5;
    switch (receiver.Type()) {
        case BuildingTypes::Quest:
        case BuildingTypes::Goal:
            return 4;
        case BuildingTypes::Factory: {
            if (BestWay(receiver).empty()) return 0;
            bool isServed = connections_.HasConnection(from, *way.front().to);
            return storage->Count() < (isServed ? enough : few) ? 3 : 1;
        }
        case BuildingTypes::City:
            return 2;
        default:
            return 0;
    }
}

// Returns everything that a line from here could reach if all the land were open.
const std::vector<GoodsRoutes::Sight>& GoodsRoutes::SightsFrom(const Building& start) {
    auto [known, isNew] = sights_.try_emplace(&start);
    if (!isNew) return known->second;
    for (auto& to : buildings_.All()) {
        if (&to == &start || to.kind->transferTier == 0) continue;
        const auto land = FindLandUnderLine(map_, start, to);
        if (!land) continue;
        auto& sight = known->second.emplace_back(Sight{&to, {}});
        for (Hex hex : *land) sight.land.push_back(&map_.At(hex));
    }
    return known->second;
}

// Returns what a line can reach from here, except stops that a train or boat reaches from a nearer stop.
std::vector<Building*> GoodsRoutes::LineEnds(const Building& start) {
    std::vector<Building*> ends;
    for (auto& [to, land] : SightsFrom(start))
        if (to->open && to->spawned && !to->connectable.inTransfers.empty() && IsOwnedByPlayer(*to) &&
            std::ranges::all_of(land, [](auto* tile) { return tile->open && !tile->IsRivals(); }))
            ends.push_back(to);
    for (auto* stop : transport_ ? std::vector(ends) : std::vector<Building*>())
        if (auto* next = transport_->DestinationOf(*stop);
            next && start.hex.Distance(stop->hex) < start.hex.Distance(next->hex))
            std::erase(ends, next);
    return ends;
}

// Returns every way that the goods from here could take, those with the fewest hops first. Goods take a train or boat
// whenever that brings them nearer.
const std::deque<GoodsRoutes::Way>& GoodsRoutes::WaysFrom(Building& from) {
    auto [known, isNew] = ways_.try_emplace(&from);
    auto& ways = known->second;
    if (!isNew) return ways;
    std::vector<Hop> made{{&from}};
    auto isNewHop = [&](const Way& way, Hop hop) {
        return std::ranges::count(made, hop) == 0 && std::ranges::count(way, hop.to, &Hop::to) == 0;
    };
    auto goOn = [&](Way way, Hop hop) {
        way.push_back(made.emplace_back(hop));
        ways.push_back(std::move(way));
    };
    auto drawLines = [&](const Way& way, const Building& start, const Building* nextStop = nullptr) {
        for (auto* to : LineEnds(start))
            if (isNewHop(way, {to}) && (!nextStop || start.hex.Distance(to->hex) <= nextStop->hex.Distance(to->hex)))
                goOn(way, {to});
    };
    drawLines({}, from);
    for (std::size_t i = 0; i < ways.size(); ++i) {
        const auto last = ways[i].back();
        auto* destination = transport_ ? transport_->DestinationOf(*last.to) : nullptr;
        if (destination && isNewHop(ways[i], {destination, true})) goOn(ways[i], {destination, true});
        if (last.isByVehicle)
            drawLines(Way(ways[i]), *last.to);
        else if (destination)
            drawLines(Way(ways[i]), *last.to, destination);
    }
    return ways;
}

// Returns the best way, and among equally good ways the one with the fewest hops.
const GoodsRoutes::Way& GoodsRoutes::BestWay(Building& from) {
    auto [known, isNew] = bestWays_.try_emplace(&from);
    if (!isNew) return known->second;
    int highest = 0;
    for (auto& way : WaysFrom(from))
        if (int value = ValueOf(from, way); value > highest) highest = value, known->second = way;
    return known->second;
}

// Whether `from` has to serve a factory that lacks its goods, because all producers of these goods prefer other
// receivers. The first producer that can reach the factory has to.
bool GoodsRoutes::MustServe(const Building& from, const Way& way) {
    auto& receiver = *way.back().to;
    const auto goods = from.generator->out->Resource();
    auto* storage = receiver.Type() == BuildingTypes::Factory ? receiver.FindByResource(goods) : nullptr;
    const bool isServed = connections_.HasConnection(from, *way.front().to);
    if (!storage || storage == receiver.generator->out || storage->Count() >= (isServed ? enough : few)) return false;
    if (BestWay(receiver).empty()) return false;
    const Building* server = nullptr;
    for (auto& maker : buildings_.All()) {
        if (!maker.open || !maker.generator || maker.generator->out->Resource() != goods || !IsOwnedByPlayer(maker))
            continue;
        if (const auto& best = BestWay(maker); !best.empty() && best.back().to == &receiver) return false;
        const bool canServe =
            std::ranges::any_of(WaysFrom(maker), [&](auto& one) { return one.back().to == &receiver; });
        if (!server && canServe) server = &maker;
    }
    return server == &from;
}

std::vector<GoodsRoutes::Way> GoodsRoutes::WantedWays(Building& from) {
    if (!from.open || !from.generator || from.isDamaged || !IsOwnedByPlayer(from) || BestWay(from).empty()) return {};
    std::vector<Way> wanted{BestWay(from)};
    for (auto& way : WaysFrom(from))
        if (MustServe(from, way)) wanted.push_back(way);
    return wanted;
}

}  // namespace mapwright
