// How the automatic player connects producers to the buildings that pay most, by lines, trains and boats.
#include <set>

#include "debug/AutoPlayer.h"
#include "features/transport/Transport.h"
#include "services/query/Query.h"

namespace mapwright {
namespace {

constexpr double secondsBetweenLooks = 10, secondsOfRest = 60;
constexpr int mostChangesInARow = 8;

}  // namespace

// Checks the lines right after each deed, and otherwise only now and then. After several changes in a row it rests,
// since goods that serve two buildings in turn would keep it from everything else.
bool AutoPlayer::SeeToLines() {
    const bool isTired = changesInARow_ == mostChangesInARow;
    if (buildings_.now < nextLook_ && (isTired || deeds_.size() == deedsAtLook_)) return false;
    routes_->LookAgain();
    const bool isChanged = !isTired && (ConnectOne() || ArrangeTransport());
    changesInARow_ = isChanged ? changesInARow_ + 1 : 0;
    nextLook_ = buildings_.now + (changesInARow_ == mostChangesInARow ? secondsOfRest : secondsBetweenLooks);
    deedsAtLook_ = isChanged ? 0 : deeds_.size();
    return isChanged;
}

bool AutoPlayer::ConnectOne() {
    auto& connections = scene_.Get<ConnectionsService>();
    for (auto& building : buildings_.All()) {
        const auto wanted = routes_->WantedWays(building);
        for (auto& way : wanted) {
            auto* receiver = way.front().to;
            if (receiver->isDamaged || connections.HasConnection(building, *receiver)) continue;
            auto isUnwanted = [&](auto& line) {
                return line->from == &building &&
                       std::ranges::none_of(wanted, [&](auto& other) { return other.front().to == line->to; });
            };
            while (auto* line = From(connections.AllConnections()).FirstOrDefault(isUnwanted))
                connections.Break((*line)->id);
            connections.Create(building, *receiver);
            Note(fmt::format("connects {} to {}", Describe(building), Describe(*receiver)));
            return true;
        }
    }
    return false;
}

// If producers want the same goods to leave a stop in different ways, a producer's best way comes before the others.
bool AutoPlayer::ArrangeTransport() {
    std::set<std::pair<const Building*, ResourceId>> settled;
    for (const bool isBest : {true, false})
        for (auto& building : buildings_.All()) {
            const auto ways = routes_->WantedWays(building);
            const auto goods = building.generator ? building.generator->out->Resource() : ResourceId();
            for (auto& way : ways)
                for (std::size_t hop = 1; hop < way.size() && (&way == &ways.front()) == isBest; ++hop)
                    if (settled.emplace(way[hop - 1].to, goods).second && Arrange(*way[hop - 1].to, way[hop], goods))
                        return true;
        }
    return false;
}

// Makes the goods leave a station or a port by this hop. Returns whether it changed anything.
bool AutoPlayer::Arrange(Building& stop, GoodsRoutes::Hop hop, ResourceId goods) {
    auto& adapter = *scene_.Get<Transport>().StorageAdapterOf(stop);
    auto& connections = scene_.Get<ConnectionsService>();
    if (adapter.IsSelected(goods) != hop.isByVehicle) {
        hop.isByVehicle ? adapter.MoveAllToSendFromModelStorage(goods) : adapter.MoveAllToModelFromSendStorage(goods);
        Note(fmt::format("{} {} at {}", hop.isByVehicle ? "sends" : "keeps",
                         scene_.Get<ResourceSettingsProvider>().TryGetResourceType(goods)->title, Describe(stop)));
        return true;
    }
    if (hop.isByVehicle || hop.to->isDamaged || connections.HasConnection(stop, *hop.to)) return false;
    connections.Create(stop, *hop.to);
    Note(fmt::format("connects {} to {}", Describe(stop), Describe(*hop.to)));
    return true;
}

}  // namespace mapwright
