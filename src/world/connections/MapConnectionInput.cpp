#include "world/connections/MapConnectionInput.h"

#include <algorithm>
#include <array>

#include "services/core/ids/SoundIds.h"
#include "world/connections/ConnectionBlocker.h"
#include "world/connections/MapConnectionSettings.h"

namespace mapwright {

namespace {

Vec2 GroundPosition(const Building& building) { return hexLayout.HexToPixel(building.hex); }

}  // namespace

MapConnectionInput::MapConnectionInput(ConnectionsService& connections, Map& map, Buildings& buildings,
                                       const MapRules& rules, const DragCamera& camera, const MapUserInput& userInput,
                                       IAudioService& audio)
    : connections_(connections),
      map_(map),
      buildings_(buildings),
      rules_(rules),
      camera_(camera),
      userInput_(userInput),
      audio_(audio) {}

bool MapConnectionInput::IsMine(Hex hex) const {
    auto* tile = map_.Find(hex);
    return tile && rules_.IsMine(*tile);
}

void MapConnectionInput::CheckConnections() {
    std::vector<ConnectionId> invalid;
    for (auto& connection : connections_.AllConnections())
        if (IsMine(connection->from->hex) &&
            (IsConnectionIntersected(map_, buildings_, *connection->from, *connection->to) ||
             !ConnectionsService::DoesConnectionTransferResources(*connection)))
            invalid.push_back(connection->id);
    for (auto id : invalid) {
        auto* connection = connections_.Find(id);
        if (!connection) continue;  // went with the other lines of its quest
        auto& target = *connection->to;
        connections_.Break(id);
        if (target.Type() == BuildingTypes::Quest) connections_.BreakBuildingConnections(target);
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
    for (auto& building : buildings_.All()) {
        if (!building.open || &building == from_ || !IsMine(building.hex) || !CanReceive(*from_, building) ||
            connections_.HasConnection(*from_, building))
            continue;
        auto blocker = FindConnectionBlocker(map_, buildings_, GroundPosition(*from_), GroundPosition(building));
        if (blocker && blocker->building == &building) connectable_.push_back(&building);
    }
}

void MapConnectionInput::Tick() {
    if (!from_) return;
    auto* candidate = buildings_.TryGetBuilding(userInput_.CurrentHex());
    bool isRefused = false;
    to_ = ChooseTarget(candidate, isRefused);

    preview_ = {GroundPosition(*from_), to_ ? GroundPosition(*to_) : userInput_.GroundPoint(), isRefused};
    auto blocker = FindConnectionBlocker(map_, buildings_, preview_->start, preview_->end);
    if (!blocker || (to_ && blocker->building == to_)) return;
    to_ = nullptr;
    preview_->end = userInput_.GroundPoint();
    preview_->isBlocked = true;
    preview_->blocker = blocker->hex;
}

// Only a limit that is reached counts as refused: a building that has no use for the goods is just passed over.
Building* MapConnectionInput::ChooseTarget(Building* target, bool& isRefused) const {
    auto isReached = [&](int limit, int count) { return limit >= 0 && count >= limit; };
    isRefused = isReached(from_->connectable.maxOutTransfersCount, connections_.OutgoingCount(*from_));
    if (isRefused || !target || !target->open || target == from_ || connections_.HasConnection(*from_, *target) ||
        !CanReceive(*from_, *target))
        return nullptr;
    isRefused = isReached(target->connectable.maxInTransfersCount, connections_.IncomingCount(*target));
    return isRefused || !target->connectable.isConnectEnabled ? nullptr : target;
}

void MapConnectionInput::FinishConnection(bool isNeedCreateConnection) {
    audio_.Stop(Constants::Sound::Buildings::LINE_SET);
    auto *from = std::exchange(from_, nullptr), *to = std::exchange(to_, nullptr);
    connectable_.clear();
    if (preview_ && preview_->isBlocked) refused_ = {*preview_, buildings_.now};
    preview_.reset();
    if (!to || !isNeedCreateConnection) return;
    connections_.Create(*from, *to);
    audio_.Play(Constants::Sound::Buildings::LINE_CREATE);
}

ConnectionId MapConnectionInput::FindConnection(Vec2 screenPoint) const {
    auto nearest = ConnectionId::None;
    float shortestDetour = mapConnectionSettings.mouseBreakRadius;
    auto toScreen = [&](Vec2 ground, float height) {
        return camera_.MainCamera().WorldToScreen({ground.x, height, ground.y}).point;
    };
    // The land right under a line counts as well: that is where lessons point.
    auto isInReach = [&](const MapConnection& line) {
        return std::ranges::any_of(std::array{mapConnectionSettings.height, 0.f}, [&](float height) {
            return DistanceToLine(screenPoint, toScreen(line.Start(), height), toScreen(line.End(), height)) <=
                   mapConnectionSettings.fingerReach;
        });
    };
    for (auto& connection : connections_.AllConnections()) {
        auto start = toScreen(connection->Start(), mapConnectionSettings.height);
        auto end = toScreen(connection->End(), mapConnectionSettings.height);
        float detour = (screenPoint - start).Length() + (screenPoint - end).Length() - (end - start).Length();
        if (detour >= shortestDetour || !isInReach(*connection)) continue;
        shortestDetour = detour;
        nearest = connection->id;
    }
    return nearest;
}

void MapConnectionInput::BreakConnection(ConnectionId connection) {
    if (!connections_.Find(connection)) return;
    connections_.Break(connection);
    audio_.Play(Constants::Sound::Buildings::LINE_REMOVE);
}

}  // namespace mapwright
