#include "world/connections/MapConnectionInput.h"

#include <algorithm>

#include "services/core/ids/SoundIds.h"
#include "world/connections/ConnectionBlocker.h"
#include "world/connections/FingerErrors.h"
#include "world/connections/MapConnectionSettings.h"

namespace mapwright {

namespace {

Vec2 GroundPosition(const Building& building) { return hexLayout.HexToPixel(building.hex); }

}  // namespace

bool MapConnectionInput::IsOwnedByPlayer(Hex hex) const {
    auto* tile = services_.map.Find(hex);
    return tile && services_.rules.IsOwnedByPlayer(*tile);
}

void MapConnectionInput::CheckConnections() {
    const auto isBlocked = [this](const MapConnection& line) {
        return std::ranges::any_of(
            FindConnectionBlockers(services_.map, services_.buildings, line.Start(), line.End()), [&](auto& blocker) {
                const bool isCamp = blocker.building && blocker.building->Type() == BuildingTypes::Quest;
                return blocker.building != line.to && !isCamp;
            });
    };
    std::vector<ConnectionId> invalid;
    for (auto& connection : services_.connections.AllConnections())
        if (IsOwnedByPlayer(connection->from->hex) &&
            (isBlocked(*connection) || !ConnectionsService::DoesConnectionTransferResources(*connection)))
            invalid.push_back(connection->id);
    for (auto id : invalid) {
        auto* connection = services_.connections.Find(id);
        if (!connection) continue;  // already broken with the other lines of its quest
        auto& target = *connection->to;
        services_.connections.Break(id);
        if (target.Type() == BuildingTypes::Quest) services_.connections.BreakBuildingConnections(target);
    }
}

void MapConnectionInput::StartConnection(Building& from) {
    from_ = &from;
    refused_.reset();
    FindConnectableBuildings();
    Tick();
}

bool MapConnectionInput::CanReceive(const Building& from, const Building& to) {
    return std::ranges::any_of(from.connectable.outTransfers, [&](auto* goods) {
        return std::ranges::any_of(to.connectable.inTransfers,
                                   [&](auto* storage) { return storage->Resource() == goods->Resource(); });
    });
}

void MapConnectionInput::FindConnectableBuildings() {
    connectable_.clear();
    for (auto& building : services_.buildings.All()) {
        if (!building.open || &building == from_ || !IsOwnedByPlayer(building.hex) || !CanReceive(*from_, building) ||
            services_.connections.HasConnection(*from_, building))
            continue;
        auto blocker =
            FindConnectionBlocker(services_.map, services_.buildings, GroundPosition(*from_), GroundPosition(building));
        if (blocker && blocker->building == &building) connectable_.push_back(&building);
    }
}

// If the finger isn't on a building, a highlighted one just beside it counts.
Building* MapConnectionInput::FindCandidate() const {
    auto& input = services_.userInput;
    if (auto* building = services_.buildings.TryGetBuilding(input.CurrentHex())) return building;
    const auto beside = input.FindBeside(
        [&](Hex hex) { return input.IsUpAllowed(hex) && std::ranges::count(connectable_, hex, &Building::hex); });
    return beside ? services_.buildings.TryGetBuilding(*beside) : nullptr;
}

void MapConnectionInput::Tick() {
    if (!from_) return;
    bool isRefused = false;
    to_ = ChooseTarget(FindCandidate(), isRefused);

    preview_ = {GroundPosition(*from_), to_ ? GroundPosition(*to_) : services_.userInput.GroundPoint(), isRefused};
    auto blocker = FindConnectionBlocker(services_.map, services_.buildings, preview_->start, preview_->end);
    if (blocker && !(to_ && blocker->building == to_)) {
        to_ = nullptr;
        preview_->end = services_.userInput.GroundPoint();
        preview_->isBlocked = true;
        preview_->blocker = blocker->hex;
    }
    // A finger that still rests on the building, or just below it, may want no line, so don't show a blocked one.
    if (preview_->isBlocked && services_.userInput.DownHex() == services_.userInput.CurrentHex()) preview_.reset();
}

// Only a limit that has been reached counts as a refusal. Buildings that have no use for the goods are ignored.
Building* MapConnectionInput::ChooseTarget(Building* target, bool& isRefused) const {
    auto isReached = [&](int limit, int count) { return limit >= 0 && count >= limit; };
    isRefused = isReached(from_->connectable.maxOutTransfersCount, services_.connections.OutgoingCount(*from_));
    if (isRefused || !target || !target->open || target == from_ ||
        services_.connections.HasConnection(*from_, *target) || !CanReceive(*from_, *target))
        return nullptr;
    isRefused = isReached(target->connectable.maxInTransfersCount, services_.connections.IncomingCount(*target));
    return isRefused || !target->connectable.isConnectEnabled ? nullptr : target;
}

void MapConnectionInput::RefuseIfBlocked() {
    if (!preview_ || !preview_->isBlocked) return;
    refused_ = {*preview_, services_.buildings.now};
    services_.audio.Play(Constants::Sound::UI::REFUSED);
}

void MapConnectionInput::FinishConnection(bool isNeedCreateConnection) {
    services_.audio.Stop(Constants::Sound::Buildings::LINE_SET);
    auto *from = std::exchange(from_, nullptr), *to = std::exchange(to_, nullptr);
    connectable_.clear();
    preview_.reset();
    if (!to || !isNeedCreateConnection) return;
    services_.connections.Create(*from, *to);
    services_.audio.Play(Constants::Sound::Buildings::LINE_CREATE);
}

ConnectionId MapConnectionInput::FindConnection(Vec2 screenPoint) const {
    struct Hit {
        ConnectionId line;
        float distance, toMiddle;
    };
    std::vector<Hit> hits;
    auto toScreen = [&](Vec2 ground, float height) {
        return services_.camera.MainCamera().WorldToScreen({ground.x, height, ground.y}).point;
    };
    for (auto& connection : services_.connections.AllConnections()) {
        const auto start = toScreen(connection->Start(), mapConnectionSettings.height);
        const auto end = toScreen(connection->End(), mapConnectionSettings.height);
        // Fingers land too low, so the land right under a line counts as well.
        const auto down = toScreen(connection->Start(), 0) - start;
        const auto nearer = [&](auto measure) { return std::min(measure(screenPoint), measure(screenPoint - down)); };
        const float distance = nearer([&](Vec2 point) { return DistanceToLine(point, start, end); });
        const float detour = nearer(
            [&](Vec2 point) { return (point - start).Length() + (point - end).Length() - (end - start).Length(); });
        if (detour < mapConnectionSettings.mouseBreakRadius && distance <= FingerErrors::besideLine)
            hits.push_back({connection->id, distance, (screenPoint - (start + end) / 2).Length()});
    }
    if (hits.empty()) return ConnectionId::None;
    const float nearest = std::ranges::min(hits, {}, &Hit::distance).distance;
    std::erase_if(hits, [&](auto& hit) { return hit.distance > nearest + FingerErrors::betweenLines; });
    return std::ranges::min(hits, {}, [](auto& hit) { return hit.distance + hit.toMiddle; }).line;
}

Vec2 MapConnectionInput::MiddleOnScreen(ConnectionId connection) const {
    const auto* line = services_.connections.Find(connection);
    const Vec2 middle = (line->Start() + line->End()) / 2;
    return services_.camera.MainCamera().WorldToScreen({middle.x, mapConnectionSettings.height, middle.y}).point;
}

void MapConnectionInput::BreakConnection(ConnectionId connection) {
    auto* line = services_.connections.Find(connection);
    if (!line) return;
    broken_ = {line->Start(), line->End(), services_.buildings.now};
    services_.connections.Break(connection);
    services_.audio.Play(Constants::Sound::Buildings::LINE_REMOVE);
}

}  // namespace mapwright
