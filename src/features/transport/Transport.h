#pragma once
#include "features/transport/port/MapPortService.h"
#include "features/transport/railroad/RailroadService.h"

namespace mapwright {

// Railroads and ports together, for code that treats stations and ports alike.
struct Transport {
    RailroadService& railroads;
    MapPortService& ports;

    // Nullptr if the building is neither a station nor a port, and for stations while railroads are switched off.
    StorageAdapter* StorageAdapterOf(const Building& building) const {
        if (auto* port = ports.Find(building)) return &port->storageAdapter;
        auto* part = railroads.Find(building);
        return part ? part->storageAdapter.get() : nullptr;
    }

    // The station or port that receives the goods sent from here; nullptr while nothing carries them.
    Building* DestinationOf(const Building& building) const {
        if (auto* port = ports.Find(building)) return port->IsRouteOpen() ? &port->paired->building : nullptr;
        auto* part = railroads.Find(building);
        auto* next = part ? railroads.LineOf(*part).DestinationOf(*part) : nullptr;
        return next ? next->building : nullptr;
    }
};

}  // namespace mapwright
