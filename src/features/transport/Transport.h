#pragma once
#include "features/transport/port/MapPortService.h"
#include "features/transport/railroad/RailroadService.h"

namespace mapwright {

// For those to whom a station and a port are the same thing.
struct Transport {
    RailroadService& railroads;
    MapPortService& ports;

    // Nullptr for any other building, and for a station while railroads are switched off.
    StorageAdapter* StorageAdapterOf(const Building& building) const {
        if (auto* port = ports.Find(building)) return &port->storageAdapter;
        auto* part = railroads.Find(building);
        return part ? part->storageAdapter.get() : nullptr;
    }

    // The station or port at which goods that are sent from here arrive; nullptr while nothing carries them.
    Building* DestinationOf(const Building& building) const {
        if (auto* port = ports.Find(building)) return port->IsRouteOpen() ? &port->paired->building : nullptr;
        auto* part = railroads.Find(building);
        auto* next = part ? railroads.LineOf(*part).DestinationOf(*part) : nullptr;
        return next ? next->building : nullptr;
    }
};

}  // namespace mapwright
