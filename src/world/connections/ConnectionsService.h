#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

#include "services/core/resources/ResourceWithSource.h"
#include "world/economy/Buildings.h"
#include "world/map/HexLayout.h"

namespace mapwright {

// Identifies a line for good: the id of a broken line is never used again.
enum class ConnectionId : std::uint32_t { None };

// A line from one building to another, the player's or a rival's. Goods move only in that direction.
struct MapConnection {
    ConnectionId id = ConnectionId::None;
    Building* from = nullptr;
    Building* to = nullptr;
    ResourceId goods;  // what it carries, or the first of several; empty when it carries nothing
    double createdTime = 0, lastSendTime = 0;
    double lastSeenTime = 0;  // when the last visible unit set out, and what it was
    ResourceId lastSeen;

    Vec2 Start() const { return hexLayout.HexToPixel(from->hex); }
    Vec2 End() const { return hexLayout.HexToPixel(to->hex); }
};

// One unit on its way from building to building.
struct FlyingResource {
    ResourceWithSource unit;
    ResourceStorage* target = nullptr;
    Building *sender = nullptr, *receiver = nullptr;
    Vec2 start, end;
    float progress = 0;  // 0 to 1
    float step = 0;      // added to the progress in each tick
    bool isBoosted = false;
    bool isSeen = true;  // false for units that would overlap others in a dense queue

    Vec2 Position() const { return Lerp(start, end, progress); }
};

// All lines of the loaded map, and the goods that travel along them.
//
// In every tick each building sends at most one unit. Its goods take turns, and the line that has waited longest for
// them is served first. Senders that aren't producers serve factories and quests before cities, and cities before other
// warehouses.
class ConnectionsService {
public:
    ConnectionsService(Buildings& buildings, const EconomyBonuses& bonuses);

    // Does nothing if this line already exists.
    void Create(Building& from, Building& to);
    // Does nothing if the line is gone.
    void Break(ConnectionId connection);
    void BreakBuildingConnections(const Building& building);

    const std::vector<std::unique_ptr<MapConnection>>& AllConnections() const { return connections_; }
    const MapConnection* Find(ConnectionId connection) const;  // nullptr if the line has been broken
    bool HasConnection(const Building& from, const Building& to) const;
    int OutgoingCount(const Building& building) const;
    int IncomingCount(const Building& building) const;
    // Whether a line from the building can carry this resource.
    bool IsCarriedAway(const Building& building, ResourceId resource) const;
    // Whether the line's two buildings have any goods in common.
    static bool DoesConnectionTransferResources(const MapConnection& connection);

    // Runs one step of the game. There are 60 a second.
    void Tick();
    std::span<const FlyingResource> FlyingResources() const { return flying_; }
    // Continues the flight of a unit that was under way when the level was saved.
    void Resume(Building& from, Building& to, ResourceStorage& target, ResourceWithSource unit, float progress);

    Event<const MapConnection&> ConnectionAdded, ConnectionBroke;
    // Raised with the building at one end of a line; `ConnectionCreated` once for each end.
    Event<Building&> ConnectionCreated;
    Event<Building&> Connected;     // the first line of the building
    Event<Building&> Disconnected;  // the building's last outgoing or last incoming line
    Event<Building&> ResourceSent, ResourceReceived;

private:
    // One kind of goods that a line can carry.
    struct Route {
        ResourceStorage* from;
        ResourceStorage* to;
        MapConnection* connection;
        double lastSendTime = 0;

        bool IsTransferValid() const { return !to->LimitReached() && !from->Empty(); }
    };
    struct Sender {
        Building* building;
        std::vector<Route> routes;
        std::vector<ResourceId> turns;  // the goods of this round
        std::size_t turn = 0;           // which of them is next
    };

    Sender& FindOrAddSender(Building& building);
    static void AddRoutes(Sender& sender, MapConnection& connection);
    void Serve(Sender& sender);
    static void StartRound(Sender& sender);
    Route* ChooseRoute(Sender& sender, ResourceId resource) const;
    template <class Condition>
    static Route* FindLongestWaiting(Sender& sender, ResourceId resource, Condition condition);
    bool IsReady(const MapConnection& connection) const;
    void Transfer(Route& route);
    float SpeedFrom(const Building& sender) const;
    FlyingResource& Launch(Building& from, Building& to, ResourceStorage& target, ResourceWithSource unit);
    bool StandsOut(MapConnection& connection, ResourceId goods, float speed) const;
    void Deliver(const FlyingResource& flying);
    void Fly();

    Buildings& buildings_;
    const EconomyBonuses& bonuses_;
    std::vector<std::unique_ptr<MapConnection>> connections_;  // in the order in which they were made
    std::vector<Sender> senders_;
    std::vector<FlyingResource> flying_;
    std::uint32_t lastId_ = 0;
    Connection linesBreak_;
};

}  // namespace mapwright
