#include "features/transport/port/MapPortService.h"

#include "engine/base/Log.h"
#include "engine/flow/Loop.h"
#include "services/core/ids/SaveIds.h"
#include "services/query/Query.h"
#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright {
namespace {

// Returns a straight course from shore to shore. It begins and ends one unit from the ports' middles.
Spline StraightCrossing(const Port& port) {
    const Vec3 from = port.Position(), to = port.paired->Position(), step = (to - from) * (1 / (to - from).Length());
    return Spline({from + step, to - step});
}

Spline CourseOf(const Port& port) {
    auto knots = port.data.boatTrajectoryPoints;
    for (auto& knot : knots) knot += port.Position();
    if (Spline course(std::move(knots)); course.Length() > 0) return course;
    Log::Warning("MapPortService", "The port on hex ({}, {}) has no course for its boat", port.building.hex.q,
                 port.building.hex.r);
    return StraightCrossing(port);
}

void DrawDottedLine(Port& outgoing) {
    const auto crossing = StraightCrossing(outgoing);
    for (float part : {0.f, 0.1f, 0.9f, 1.f}) outgoing.dottedLine.push_back(crossing.PointAt(part));
}

}  // namespace

void MapPortService::Initialize() {
    auto& buildings = services_.buildings;
    userData_.emplace(services_.saves, services_.level, Constants::Database::MAP_PORT_USER_DATA);
    for (auto& building : buildings.All()) {
        if (building.Type() != BuildingTypes::Port) continue;
        auto* authored = FindAt(buildings.Level().portData, building.hex);
        ports_.emplace_back(building, authored ? *authored : MapData::PortData{}, userData_->DataFor(building),
                            services_.connections);
    }
    BuildPortPairs();
    for (int sector : services_.sectors.UnlockedSectors()) TryUnlockPorts(sector);
    scope_.Add(services_.unlockSector.OnSectorUnlocked.Connect([this](int sector) {
        if (auto* outgoing = TryUnlockPorts(sector)) RouteOpened.Raise(*outgoing);
    }));
}

void MapPortService::BuildPortPairs() {
    for (int sector = 1, variant = 0; sector <= services_.sectors.MaxSector(); ++sector) {
        auto* outgoing = From(ports_).FirstOrDefault([=](auto& port) { return port.SectorToOpen() == sector; });
        auto* receiving = From(ports_).FirstOrDefault(
            [&](auto& port) { return port.IsReceivingPort() && services_.map.At(port.building.hex).sector == sector; });
        if (!outgoing || !receiving) continue;
        outgoing->paired = receiving;
        receiving->paired = outgoing;
        outgoing->variant = receiving->variant = variant++;
        DrawDottedLine(*outgoing);
    }
}

Port* MapPortService::TryUnlockPorts(int sector) {
    auto* outgoing = From(ports_).FirstOrDefault(
        [=](auto& port) { return port.paired && port.SectorToOpen() == sector && !port.IsRouteOpen(); });
    if (!outgoing) return nullptr;
    services_.openHex.OpenHexForFree(outgoing->paired->building.hex);
    // Around a cape, one boat has a longer way. Both still take the same time, so that each shows what it carries.
    const auto course = CourseOf(*outgoing);
    OnSectorUnlock(*outgoing, course, course.Length());
    OnSectorUnlock(*outgoing->paired, CourseOf(*outgoing->paired), course.Length());
    scope_.Add(outgoing->boatAnimation.isBackwards.Connect(
        [this, outgoing](bool isBackwards) { ExchangeCargo(*outgoing, isBackwards); }));
    return outgoing;
}

void MapPortService::OnSectorUnlock(Port& port, const Spline& course, float length) {
    port.dottedLine.clear();
    auto turnVane = [this, &port] { port.weatherVane.TurnTo(wind_.Direction()); };
    turnVane();
    scope_.Add(wind_.NewDirectionGenerated.Connect(turnVane));
    port.boatAnimation.Play(course, length);
}

void MapPortService::ExchangeCargo(Port& outgoing, bool isBackwards) const {
    auto& receiving = *outgoing.paired;
    receiving.storageAdapter.MoveToModelStorageFromInQueue();
    outgoing.storageAdapter.MoveToModelStorageFromInQueue();
    receiving.storageAdapter.MoveToQueueFromSendStorage(outgoing.storageAdapter, ShipCapacity());
    outgoing.storageAdapter.MoveToQueueFromSendStorage(receiving.storageAdapter, ShipCapacity());
    // Each boat shows the goods for the port that it sails towards.
    (isBackwards ? outgoing : receiving).boatCargo = outgoing.storageAdapter.IncomingCargo();
    (isBackwards ? receiving : outgoing).boatCargo = receiving.storageAdapter.IncomingCargo();
}

void MapPortService::Tick() {
    wind_.Advance(Loop::stepSeconds);
    for (auto& port : ports_) {
        port.boatAnimation.Advance(Loop::stepSeconds, services_.bonuses.speedBoost);
        port.weatherVane.Advance(Loop::stepSeconds);
    }
}

Port* MapPortService::Find(const Building& building) {
    if (building.Type() != BuildingTypes::Port) return nullptr;
    return From(ports_).FirstOrDefault([&](auto& port) { return &port.building == &building; });
}

int MapPortService::ShipCapacity() const {
    return TransportCapacity(services_.config.portShipCapacity, services_.bonuses.shipCapacityPercent);
}

}  // namespace mapwright
