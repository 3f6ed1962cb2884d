#pragma once
#include <deque>

#include "features/transport/port/Port.h"
#include "features/transport/port/PortRandomVectorGenerator.h"
#include "world/economy/OpenHexCommand.h"
#include "world/economy/TryUnlockSectorCommand.h"

namespace mapwright {

// Pairs the level's ports, opens their routes with their sectors, and has the two ports of a route exchange goods when
// it opens and whenever the outgoing port's boat sets out. The ports exist from the end of the scene's Initialize
// phase.
class MapPortService {
public:
    struct Services {
        const Map& map;
        const MapSectors& sectors;
        Buildings& buildings;
        const ConnectionsService& connections;
        OpenHexCommand& openHex;
        TryUnlockSectorCommand& unlockSector;
        SaveService& saves;
        PlayedLevel& level;
        const EconomyBonuses& bonuses;
        const KwoWrapperGameConfig& config;
    };
    explicit MapPortService(const Services& services) : services_(services) {}

    void Initialize();  // when the map is loaded
    void Tick();

    const std::deque<Port>& Ports() const { return ports_; }
    Port* Find(const Building& building);  // nullptr if it isn't a port
    int ShipCapacity() const;              // units of each kind

    // Raised with the outgoing port when the player has bought the sector that it leads to; not for routes that were
    // open before.
    Event<const Port&> RouteOpened;

private:
    void BuildPortPairs();
    Port* TryUnlockPorts(int sector);
    void OnSectorUnlock(Port& port, const Spline& course, float length);
    void ExchangeCargo(Port& outgoing, bool isBackwards) const;

    const Services services_;
    std::optional<TransportUserDataProvider> userData_;
    std::deque<Port> ports_;
    PortRandomVectorGenerator wind_;
    Scope scope_;
};

}  // namespace mapwright
