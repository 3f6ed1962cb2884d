#include "features/transport/TransportCommands.h"

namespace mapwright {
namespace {

struct VehicleState {
    int line = 0;  // of a boat: the sector that opened its route
    std::optional<HexData> from, to;
    float progress = 0;  // part of the trip's time that has passed
    Vec3 position;
    std::map<std::string, Amount> cargo;

    void Fields(auto& field) {
        field("line", line);
        field("from", from);
        field("to", to);
        field("progress", progress);
        field("position", position);
        field("cargo", cargo, MapForm::Object);
    }
};

std::map<std::string, Amount> CargoFor(const StorageAdapter* receiver, const ResourceSettingsProvider& resources) {
    std::map<std::string, Amount> cargo;
    if (!receiver) return cargo;
    for (auto& [kind, units] : receiver->InQueueResource())
        if (auto* resource = resources.TryGetResourceType(kind); resource && units.GetItemsCount() > 0)
            cargo[resource->title] = units.GetItemsCount();
    return cargo;
}

std::vector<VehicleState> Describe(const RailroadService& railroads, const ResourceSettingsProvider& resources) {
    std::vector<VehicleState> states;
    for (auto& train : railroads.Trains()) {
        auto& state = states.emplace_back(VehicleState{.line = train.line->Index()});
        state.position = train.GetPose().position;
        if (!train.isRunning) continue;
        state.from = train.path->start->building->hex;
        state.to = train.path->end->building->hex;
        state.progress = train.runFraction;
        state.cargo = CargoFor(train.path->end->storageAdapter.get(), resources);
    }
    return states;
}

std::vector<VehicleState> Describe(const MapPortService& ports, const ResourceSettingsProvider& resources) {
    std::vector<VehicleState> states;
    for (auto& port : ports.Ports()) {
        if (!port.IsRouteOpen()) continue;
        auto& boat = port.boatAnimation;
        const Port& to = boat.isBackwards.Get() ? port : *port.paired;
        states.push_back({.line = std::max(port.SectorToOpen(), port.paired->SectorToOpen()),
                          .from = to.paired->building.hex,
                          .to = to.building.hex,
                          .progress = boat.LegFraction(),
                          .position = boat.GetPose().position,
                          .cargo = CargoFor(&to.storageAdapter, resources)});
    }
    return states;
}

}  // namespace

void AddTransportCommands(Commands& commands, Scope& scope, Transport& transport, Buildings& buildings,
                          const ResourceSettingsProvider& resources) {
    scope.Add(commands.AddState("trains", [&] { return Describe(transport.railroads, resources); }));
    scope.Add(commands.AddState("boats", [&] { return Describe(transport.ports, resources); }));

    auto add = [&](const char* name, void (StorageAdapter::*action)(ResourceId)) {
        scope.Add(commands.Add(name, "Q R GOODS", [&, action](int q, int r, const std::string& goods) {
            auto* building = buildings.TryGetBuilding({q, r});
            auto* adapter = building ? transport.StorageAdapterOf(*building) : nullptr;
            if (!adapter) throw Commands::Error("No station or port stands there");
            for (auto* resource : resources.ResourceTypes())
                if (resource->title == goods) return (adapter->*action)(resource->guid);
            throw Commands::Error(fmt::format("There are no goods called \"{}\"", goods));
        }));
    };
    add("send", &StorageAdapter::MoveAllToSendFromModelStorage);
    add("keep", &StorageAdapter::MoveAllToModelFromSendStorage);
}

}  // namespace mapwright
