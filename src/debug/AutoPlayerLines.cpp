// How the automatic player connects what produces to what pays most, by lines, trains and boats.
#include <algorithm>
#include <set>

#include "debug/AutoPlayer.h"
#include "features/transport/Transport.h"
#include "services/query/Query.h"
#include "world/connections/ConnectionBlocker.h"

namespace mapwright {
namespace {

constexpr double secondsBetweenLooks = 10, secondsOfRest = 60;
constexpr int mostChangesInARow = 8;
constexpr Amount few = 15, enough = 60;  // goods in a factory: once it has more than it can use, it gets none

}  // namespace

// Nothing but a deed calls for other lines at once; for the rest it looks them over now and then. It never rearranges
// them for long: what serves two buildings in turn would keep it from everything else.
bool AutoPlayer::SeeToLines() {
    const bool isTired = changesInARow_ == mostChangesInARow;
    if (buildings_.now < nextLook_ && (isTired || deeds_.size() == deedsAtLook_)) return false;
    ways_.clear();
    bestWays_.clear();
    const bool isChanged = !isTired && (ConnectOne() || ArrangeTransport());
    changesInARow_ = isChanged ? changesInARow_ + 1 : 0;
    nextLook_ = buildings_.now + (changesInARow_ == mostChangesInARow ? secondsOfRest : secondsBetweenLooks);
    deedsAtLook_ = isChanged ? 0 : deeds_.size();
    return isChanged;
}

// How much better it is to bring the goods here than elsewhere; 0 when they aren't wanted.
int AutoPlayer::ValueOf(const Building& from, const Way& way) {
    auto& receiver = *way.back().to;
    auto* storage = receiver.FindByResource(from.generator->out->Resource());
    if (!storage || storage->LimitReached() || std::ranges::count(receiver.connectable.inTransfers, storage) == 0)
        return 0;
    if (AdvancesAGoal(from, way)) return 5;
    switch (receiver.Type()) {
        case BuildingTypes::Quest:
        case BuildingTypes::Goal:
            return 4;
        case BuildingTypes::Factory: {
            if (BestWay(receiver).empty()) return 0;
            bool isServed = scene_.Get<ConnectionsService>().HasConnection(from, *way.front().to);
            return storage->Count() < (isServed ? enough : few) ? 3 : 1;
        }
        case BuildingTypes::City:
            return 2;
        default:
            return 0;
    }
}

// Everything that a line from here could reach if all the land were open.
const std::vector<AutoPlayer::Sight>& AutoPlayer::SightsFrom(const Building& start) {
    auto& map = scene_.Get<Map>();
    auto [known, isNew] = sights_.try_emplace(&start);
    if (!isNew) return known->second;
    for (auto& to : buildings_.All()) {
        if (&to == &start || to.kind->transferTier == 0) continue;
        const auto land = FindLandUnderLine(map, start, to);
        if (!land) continue;
        auto& sight = known->second.emplace_back(Sight{&to, {}});
        for (Hex hex : *land) sight.land.push_back(&map.At(hex));
    }
    return known->second;
}

// What a line can reach from here, but for stations whose trains can be boarded nearer by.
std::vector<Building*> AutoPlayer::LineEnds(const Building& start) {
    std::vector<Building*> ends;
    for (auto& [to, land] : SightsFrom(start))
        if (to->open && to->spawned && !to->connectable.inTransfers.empty() && IsMine(*to) &&
            std::ranges::all_of(land, [](auto* tile) { return tile->open && !tile->IsRivals(); }))
            ends.push_back(to);
    for (auto* stop : transport_ ? std::vector(ends) : std::vector<Building*>())
        if (auto* next = transport_->DestinationOf(*stop);
            next && start.hex.Distance(stop->hex) < start.hex.Distance(next->hex))
            std::erase(ends, next);
    return ends;
}

// Every way that the goods from here could take, those with the fewest hops first. They ride whenever that brings them
// nearer.
const std::deque<AutoPlayer::Way>& AutoPlayer::WaysFrom(Building& from) {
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

// Of equally good ways the one with the fewest hops.
const AutoPlayer::Way& AutoPlayer::BestWay(Building& from) {
    auto [known, isNew] = bestWays_.try_emplace(&from);
    if (!isNew) return known->second;
    int highest = 0;
    for (auto& way : WaysFrom(from))
        if (int value = ValueOf(from, way); value > highest) highest = value, known->second = way;
    return known->second;
}

// Whether this is the one to serve a factory that lacks such goods while everybody who makes them prefers others.
bool AutoPlayer::ServesAsWell(const Building& from, const Way& way) {
    auto& receiver = *way.back().to;
    const auto goods = from.generator->out->Resource();
    auto* storage = receiver.Type() == BuildingTypes::Factory ? receiver.FindByResource(goods) : nullptr;
    const bool isServed = scene_.Get<ConnectionsService>().HasConnection(from, *way.front().to);
    if (!storage || storage == receiver.generator->out || storage->Count() >= (isServed ? enough : few)) return false;
    if (BestWay(receiver).empty()) return false;
    const Building* server = nullptr;
    for (auto& maker : buildings_.All()) {
        if (!maker.open || !maker.generator || maker.generator->out->Resource() != goods || !IsMine(maker)) continue;
        if (const auto& best = BestWay(maker); !best.empty() && best.back().to == &receiver) return false;
        const bool canServe =
            std::ranges::any_of(WaysFrom(maker), [&](auto& one) { return one.back().to == &receiver; });
        if (!server && canServe) server = &maker;
    }
    return server == &from;
}

std::vector<AutoPlayer::Way> AutoPlayer::WantedWays(Building& from) {
    if (!from.open || !from.generator || from.isDamaged || !IsMine(from) || BestWay(from).empty()) return {};
    std::vector<Way> wanted{BestWay(from)};
    for (auto& way : WaysFrom(from))
        if (ServesAsWell(from, way)) wanted.push_back(way);
    return wanted;
}

bool AutoPlayer::ConnectOne() {
    auto& connections = scene_.Get<ConnectionsService>();
    for (auto& building : buildings_.All()) {
        const auto wanted = WantedWays(building);
        for (auto& way : wanted) {
            auto* receiver = way.front().to;
            if (receiver->isDamaged || connections.HasConnection(building, *receiver)) continue;
            auto isUnwanted = [&](auto& line) {
                return line->from == &building &&
                       std::ranges::none_of(wanted, [&](auto& other) { return other.front().to == line->to; });
            };
            while (auto* line = From(connections.AllConnections()).FirstOrDefault(isUnwanted))
                connections.Break((*line)->id);
            connections.Create(building, *receiver);
            Note(fmt::format("connects {} to {}", Describe(building), Describe(*receiver)));
            return true;
        }
    }
    return false;
}

// Where two makers want different things of the same goods at a stop, the best way of one comes before any other.
bool AutoPlayer::ArrangeTransport() {
    std::set<std::pair<const Building*, ResourceId>> settled;
    for (const bool isBest : {true, false})
        for (auto& building : buildings_.All()) {
            const auto ways = WantedWays(building);
            const auto goods = building.generator ? building.generator->out->Resource() : ResourceId();
            for (auto& way : ways)
                for (std::size_t hop = 1; hop < way.size() && (&way == &ways.front()) == isBest; ++hop)
                    if (settled.emplace(way[hop - 1].to, goods).second && Arrange(*way[hop - 1].to, way[hop], goods))
                        return true;
        }
    return false;
}

// Sees to it that the goods leave a station or a port by this hop.
bool AutoPlayer::Arrange(Building& stop, Hop hop, ResourceId goods) {
    auto& adapter = *transport_->StorageAdapterOf(stop);
    auto& connections = scene_.Get<ConnectionsService>();
    if (adapter.IsSelected(goods) != hop.isByVehicle) {
        hop.isByVehicle ? adapter.MoveAllToSendFromModelStorage(goods) : adapter.MoveAllToModelFromSendStorage(goods);
        Note(fmt::format("{} {} at {}", hop.isByVehicle ? "sends" : "keeps",
                         scene_.Get<ResourceSettingsProvider>().TryGetResourceType(goods)->title, Describe(stop)));
        return true;
    }
    if (hop.isByVehicle || hop.to->isDamaged || connections.HasConnection(stop, *hop.to)) return false;
    connections.Create(stop, *hop.to);
    Note(fmt::format("connects {} to {}", Describe(stop), Describe(*hop.to)));
    return true;
}

}  // namespace mapwright
