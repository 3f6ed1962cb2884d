#pragma once
#include <algorithm>
#include <optional>

#include "engine/math/Ease.h"
#include "features/transport/goods/StorageAdapter.h"
#include "features/transport/port/PortBoatAnimation.h"

namespace mapwright {

// Turns with the wind, which takes it ten seconds. Angles are in degrees around the vertical axis.
class WeatherVane {
public:
    float Angle() const { return Lerp(from_, to_, Easing(Ease::OutElastic)(turned_)); }
    void TurnTo(float angle) {
        from_ = Angle();
        to_ = angle;
        turned_ = 0;
    }
    void Advance(float seconds) { turned_ = std::min(turned_ + seconds / 10, 1.f); }

private:
    float from_ = 0, to_ = 0, turned_ = 1;
};

// A port with its boat. An outgoing port names the sector that opens its route; its partner stands in that sector.
struct Port {
    Port(Building& building, MapData::PortData data, TransportData& saved, const ConnectionsService& connections)
        : building(building), data(std::move(data)), storageAdapter(building, saved, connections) {}

    Building& building;
    MapData::PortData data;  // the boat's course in it is relative to the port's middle, and doesn't turn with the port
    StorageAdapter storageAdapter;

    Port* paired = nullptr;
    // The number of the pair, from 0 in the order of their sectors. Views use it to cycle through their colours.
    std::optional<int> variant;
    std::vector<Vec3> dottedLine;  // from an outgoing port towards its partner, until the route opens

    PortBoatAnimation boatAnimation;
    std::vector<ResourceId> boatCargo;  // the kinds that the boat's label shows

    WeatherVane weatherVane;

    int SectorToOpen() const { return data.sectorToOpen; }
    bool IsReceivingPort() const { return data.sectorToOpen < 1; }
    bool IsRouteOpen() const { return boatAnimation.IsPlaying(); }
    Vec3 Position() const { return hexLayout.HexToPixel3(building.hex); }
};

}  // namespace mapwright
