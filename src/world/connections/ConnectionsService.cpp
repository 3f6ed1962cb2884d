#include "world/connections/ConnectionsService.h"

#include <algorithm>

#include "engine/flow/Loop.h"

namespace mapwright {

namespace {

// The speed of goods without any boost, in world units per second.
constexpr float resourceTranslateSpeed = 1.5f;

}  // namespace

ConnectionsService::ConnectionsService(Buildings& buildings, const EconomyBonuses& bonuses)
    : buildings_(buildings), bonuses_(bonuses) {
    linesBreak_ =
        buildings.ConnectionsBreak.Connect([this](Building& building) { BreakBuildingConnections(building); });
}

void ConnectionsService::Create(Building& from, Building& to) {
    if (HasConnection(from, to)) return;
    auto isConnected = [this](const Building& building) {
        return OutgoingCount(building) + IncomingCount(building) > 0;
    };
    bool isFirstOfSource = !isConnected(from), isFirstOfTarget = !isConnected(to);

    auto& connection = *connections_.emplace_back(std::make_unique<MapConnection>(
        MapConnection{.id = ConnectionId{++lastId_}, .from = &from, .to = &to, .createdTime = buildings_.now}));
    AddRoutes(FindOrAddSender(from), connection);

    from.connectable.isConnected = from.connectable.isConnectedFrom = true;
    ConnectionCreated.Raise(from);
    if (isFirstOfSource) Connected.Raise(from);
    to.connectable.isConnected = to.connectable.isConnectedTo = true;
    ConnectionCreated.Raise(to);
    if (isFirstOfTarget) Connected.Raise(to);
    ConnectionAdded.Raise(connection);
}

void ConnectionsService::Break(ConnectionId id) {
    auto found = std::ranges::find(connections_, id, &MapConnection::id);
    if (found == connections_.end()) return;
    auto connection = std::move(*found);
    connections_.erase(found);
    auto &from = *connection->from, &to = *connection->to;
    std::erase_if(FindOrAddSender(from).routes,
                  [&](const Route& route) { return route.connection == connection.get(); });

    if (OutgoingCount(from) == 0) {
        from.connectable.isConnected = from.connectable.isConnectedFrom = false;
        Disconnected.Raise(from);
    }
    if (IncomingCount(to) == 0) {
        to.connectable.isConnected = to.connectable.isConnectedTo = false;
        Disconnected.Raise(to);
    }
    ConnectionBroke.Raise(*connection);
}

void ConnectionsService::BreakBuildingConnections(const Building& building) {
    std::vector<ConnectionId> own;
    for (auto& connection : connections_)
        if (connection->from == &building || connection->to == &building) own.push_back(connection->id);
    for (auto id : own) Break(id);
}

const MapConnection* ConnectionsService::Find(ConnectionId id) const {
    auto found = std::ranges::find(connections_, id, &MapConnection::id);
    return found == connections_.end() ? nullptr : found->get();
}

bool ConnectionsService::HasConnection(const Building& from, const Building& to) const {
    return std::ranges::any_of(connections_, [&](auto& line) { return line->from == &from && line->to == &to; });
}

int ConnectionsService::OutgoingCount(const Building& building) const {
    return static_cast<int>(std::ranges::count_if(connections_, [&](auto& line) { return line->from == &building; }));
}

bool ConnectionsService::IsCarriedAway(const Building& building, ResourceId resource) const {
    auto sender = std::ranges::find(senders_, &building, &Sender::building);
    return sender != senders_.end() &&
           std::ranges::any_of(sender->routes, [&](const Route& route) { return route.from->Resource() == resource; });
}

int ConnectionsService::IncomingCount(const Building& building) const {
    return static_cast<int>(std::ranges::count_if(connections_, [&](auto& line) { return line->to == &building; }));
}

bool ConnectionsService::DoesConnectionTransferResources(const MapConnection& connection) {
    return std::ranges::any_of(connection.from->storages,
                               [&](auto* storage) { return connection.to->FindByResource(storage->Resource()); });
}

ConnectionsService::Sender& ConnectionsService::FindOrAddSender(Building& building) {
    auto found = std::ranges::find(senders_, &building, &Sender::building);
    return found != senders_.end() ? *found : senders_.emplace_back(Sender{.building = &building});
}

void ConnectionsService::AddRoutes(Sender& sender, MapConnection& connection) {
    auto add = [&](ResourceStorage& goods) {
        for (auto* storage : connection.to->storages) {
            if (storage->Resource() != goods.Resource()) continue;
            sender.routes.push_back({&goods, storage, &connection});
            if (connection.goods.Empty()) connection.goods = goods.Resource();
        }
    };
    if (IsProducer(sender.building->Type())) return add(*sender.building->generator->out);
    // Buildings don't receive what they make themselves.
    auto& receiver = connection.to->generator;
    for (auto* storage : sender.building->storages)
        if (!receiver || receiver->out->Resource() != storage->Resource()) add(*storage);
}

void ConnectionsService::Tick() {
    Fly();
    // By index, because a listener to a transfer may draw a line from a new building, which adds a sender.
    for (std::size_t i = 0; i < senders_.size(); ++i) Serve(senders_[i]);
}

// If no line can take some goods now, the next goods get their turn.
void ConnectionsService::Serve(Sender& sender) {
    std::size_t tried = 0;
    do {
        if (sender.turn == sender.turns.size()) StartRound(sender);
        if (sender.turns.empty()) return;
        if (auto* route = ChooseRoute(sender, sender.turns[sender.turn++])) return Transfer(*route);
    } while (++tried < sender.turns.size());
}

void ConnectionsService::StartRound(Sender& sender) {
    sender.turns.clear();
    sender.turn = 0;
    for (auto& route : sender.routes) {
        auto resource = route.from->Resource();
        if (!route.from->Empty() && std::ranges::find(sender.turns, resource) == sender.turns.end())
            sender.turns.push_back(resource);
    }
}

ConnectionsService::Route* ConnectionsService::ChooseRoute(Sender& sender, ResourceId resource) const {
    if (IsProducer(sender.building->Type()))
        return FindLongestWaiting(sender, resource, [this](const Route& route) { return IsReady(*route.connection); });
    constexpr int lowestTier = 3;
    for (int tier = 1; tier <= lowestTier; ++tier) {
        auto isInTier = [tier](const Route& route) { return route.connection->to->kind->transferTier == tier; };
        // Goods wait for the better line rather than take a worse one.
        if (auto* route = FindLongestWaiting(sender, resource, isInTier))
            return IsReady(*route->connection) ? route : nullptr;
    }
    return nullptr;
}

template <class Condition>
ConnectionsService::Route* ConnectionsService::FindLongestWaiting(Sender& sender, ResourceId resource,
                                                                  Condition condition) {
    const auto lastTimes = [](const Route& route) {
        return std::pair(route.lastSendTime, route.connection->lastSendTime);
    };
    Route* longest = nullptr;
    for (auto& route : sender.routes)
        if (route.from->Resource() == resource && route.IsTransferValid() && condition(route) &&
            (!longest || lastTimes(route) < lastTimes(*longest)))
            longest = &route;
    return longest;
}

bool ConnectionsService::IsReady(const MapConnection& connection) const {
    return buildings_.now > connection.lastSendTime + connection.from->connectable.transferInterval;
}

void ConnectionsService::Transfer(Route& route) {
    auto& connection = *route.connection;
    auto& flying = Launch(*connection.from, *connection.to, *route.to, TakeForTransfer(*route.from, *route.to));
    flying.isSeen = StandsOut(connection, route.from->Resource(), SpeedFrom(*connection.from));
    connection.lastSendTime = route.lastSendTime = buildings_.now;
    ResourceSent.Raise(*connection.from);
}

void ConnectionsService::Resume(Building& from, Building& to, ResourceStorage& target, ResourceWithSource unit,
                                float progress) {
    target.Enqueue(unit.amount);
    Launch(from, to, target, unit).progress = progress;
}

float ConnectionsService::SpeedFrom(const Building& sender) const {
    return (bonuses_.backpack + bonuses_.resourcesMoveBoost(sender).value_or(1)) * resourceTranslateSpeed;
}

FlyingResource& ConnectionsService::Launch(Building& from, Building& to, ResourceStorage& target,
                                           ResourceWithSource unit) {
    const Vec2 start = hexLayout.HexToPixel(from.hex), end = hexLayout.HexToPixel(to.hex);
    return flying_.emplace_back(FlyingResource{.unit = unit,
                                               .target = &target,
                                               .sender = &from,
                                               .receiver = &to,
                                               .start = start,
                                               .end = end,
                                               .step = SpeedFrom(from) * Loop::stepSeconds / (end - start).Length(),
                                               .isBoosted = bonuses_.resourcesMoveBoost(from).has_value()});
}

// Whether a unit is far enough behind the last visible one to be shown too. Units of different goods may be closer
// together, so that a mixed queue shows every kind in it.
bool ConnectionsService::StandsOut(MapConnection& connection, ResourceId goods, float speed) const {
    constexpr double betweenKinds = 0.55, betweenAlike = 0.8;  // world units
    const double way = (buildings_.now - connection.lastSeenTime) * speed;
    if (way < (goods == connection.lastSeen ? betweenAlike : betweenKinds)) return false;
    connection.lastSeenTime = buildings_.now;
    connection.lastSeen = goods;
    return true;
}

void ConnectionsService::Fly() {
    // Listeners to an arrival may change lines and buildings, but don't add units.
    for (auto& flying : flying_) {
        flying.progress += flying.step;
        if (flying.progress >= 1) Deliver(flying);
    }
    std::erase_if(flying_, [](const FlyingResource& flying) { return flying.progress >= 1; });
}

void ConnectionsService::Deliver(const FlyingResource& flying) {
    CompleteTransfer(*flying.target, flying.unit);
    ResourceReceived.Raise(*flying.receiver);
}

}  // namespace mapwright
