#include "debug/AutoPlayer.h"

#include <algorithm>
#include <deque>

#include "features/rewards/RewardService.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "features/transport/Transport.h"
#include "world/connections/ConnectionBlocker.h"

namespace mapwright {
namespace {

constexpr double secondsForADeed = 1.5;
constexpr double longestPayback = 150;  // seconds in which an upgrade must earn its price

}  // namespace

AutoPlayer::AutoPlayer(Container& scene, std::function<void(double)> pass)
    : scene_(scene),
      pass_(std::move(pass)),
      buildings_(scene.Get<Buildings>()),
      transport_(scene.TryGet<Transport>()),
      start_(buildings_.now) {}

bool AutoPlayer::Play(double seconds) {
    for (double end = buildings_.now + seconds; buildings_.now < end && !HasFinishedLevel();) {
        PickUpCoins();
        DoSomething();
        pass_(secondsForADeed);
    }
    return HasFinishedLevel();
}

void AutoPlayer::Compete(double seconds) {
    for (const double end = buildings_.now + seconds; buildings_.now < end; pass_(secondsForADeed)) {
        PickUpCoins();
        std::ignore = ClaimGoal() || RollMachine() || EmployAdvisor() || BuyForBooks() || GrowCity() || ConnectOne() ||
                      CaptureForGoods() || Upgrade();
    }
}

bool AutoPlayer::IsMine(const Building& building) const {
    return scene_.Get<MapRules>().IsMine(scene_.Get<Map>().At(building.hex));
}

bool AutoPlayer::DoSomething() {
    if (ClaimGoal() || OpenLevelChest() || Repair()) return true;
    if (IsSavingUp()) return CollectQuest() || GrowCity() || ConnectOne() || ArrangeTransport();
    if (UpgradeForGoal() || BuySoftUpgradeForGoal()) return true;
    if (StartBooster() || PayInvestor() || UseVillage()) return true;
    return CollectQuest() || OpenChest() || UpgradeItem() || EmployAdvisor() || GrowCity() || ConnectOne() ||
           UnlockSector() || BuySoftUpgrade() || OpenHex() || Upgrade() || ArrangeTransport() || OpenMapChest();
}

void AutoPlayer::Note(std::string what) { deeds_.push_back({buildings_.now - start_, std::move(what)}); }

std::string AutoPlayer::Describe(const Building& building) {
    return fmt::format("{} ({}, {})", building.data->title, building.hex.q, building.hex.r);
}

bool AutoPlayer::CollectQuest() {
    auto& quests = scene_.Get<MapQuestsFeature>();
    for (auto& quest : quests.Quests()) {
        if (quests.TryCollectQuest(*quest.building) != Refusal::None) continue;
        Note("collects a quest");
        return true;
    }
    return false;
}

bool AutoPlayer::OpenChest() {
    if (!secondsPerChest || buildings_.now - start_ < *secondsPerChest * (chests_ + 1)) return false;
    scene_.Get<RewardService>().Grant({{IdOf(ChestKind::Common), 1}}, {.placement = "auto_player"});
    Note(fmt::format("opens chest {}", ++chests_));
    return true;
}

// Stars go to the tools of what works on this map; owning an item costs none.
bool AutoPlayer::UpgradeItem() {
    auto& inventory = scene_.Get<InventoryFeature>();
    for (auto& item : inventory.Items()) {
        auto worksWithIt = [&](const Building& building) {
            return building.connectable.isConnectedFrom &&
                   inventory.TryGetItemByResource(building.data->producedResource) == &item;
        };
        if (!inventory.Upgrades().IsItemCanBeUpgraded(item)) continue;
        if (item.Exists() && std::ranges::none_of(buildings_.All(), worksWithIt)) continue;
        if (inventory.Upgrades().UpgradeInventoryItem(item) != Refusal::None) continue;
        Note(fmt::format("raises the item {} to level {}", item.settings.title, item.Level()));
        return true;
    }
    return false;
}

bool AutoPlayer::GrowCity() {
    for (auto& city : scene_.Get<Cities>().All()) {
        if (scene_.Get<UpgradeBuildingCommand>().TryUpgradeBuilding(*city.building) != Refusal::None) continue;
        Note(fmt::format("grows the {} to level {}", Describe(*city.building), city.building->level));
        return true;
    }
    return false;
}

// How much better it is to bring the goods here than elsewhere; 0 when they aren't wanted.
int AutoPlayer::ValueOf(const Building& from, const Way& way) const {
    auto& receiver = *way.back().to;
    auto* storage = receiver.FindByResource(from.generator->out->Resource());
    if (!storage || storage->LimitReached() || std::ranges::count(receiver.connectable.inTransfers, storage) == 0)
        return 0;
    if (AdvancesAGoal(from, way)) return 5;
    switch (receiver.Type()) {
        case BuildingTypes::Quest:
        case BuildingTypes::Goal:
            return 4;
        case BuildingTypes::Factory: {
            if (BestWay(receiver).empty()) return 0;
            // Once it has more than it can use, it gets nothing for a while.
            bool isServed = scene_.Get<ConnectionsService>().HasConnection(from, *way.front().to);
            return storage->Count() < (isServed ? 60 : 15) ? 3 : 1;
        }
        case BuildingTypes::City:
            return 2;
        default:
            return 0;
    }
}

// What a line can reach from here, but for stations whose trains can be boarded nearer by.
std::vector<Building*> AutoPlayer::LineEnds(const Building& start) const {
    std::vector<Building*> ends;
    for (auto& to : buildings_.All())
        if (&to != &start && IsMine(to) && to.open && to.spawned && !to.connectable.inTransfers.empty() &&
            !IsConnectionIntersected(scene_.Get<Map>(), buildings_, start, to))
            ends.push_back(&to);
    for (auto* stop : transport_ ? std::vector(ends) : std::vector<Building*>())
        if (auto* next = transport_->DestinationOf(*stop);
            next && start.hex.Distance(stop->hex) < start.hex.Distance(next->hex))
            std::erase(ends, next);
    return ends;
}

// Of equally good ways the one with the fewest hops. Goods ride whenever that brings them nearer.
AutoPlayer::Way AutoPlayer::BestWay(Building& from) const {
    std::deque<Way> ways;
    std::vector<Hop> made{{&from}};
    auto isNew = [&](const Way& way, Hop hop) {
        return std::ranges::count(made, hop) == 0 && std::ranges::count(way, hop.to, &Hop::to) == 0;
    };
    auto goOn = [&](const Way& way, Hop hop) { ways.emplace_back(way).push_back(made.emplace_back(hop)); };
    auto drawLines = [&](const Way& way, const Building& start, const Building* nextStop = nullptr) {
        for (auto* to : LineEnds(start))
            if (isNew(way, {to}) && (!nextStop || start.hex.Distance(to->hex) <= nextStop->hex.Distance(to->hex)))
                goOn(way, {to});
    };
    drawLines({}, from);

    Way best;
    for (int highest = 0; !ways.empty(); ways.pop_front()) {
        auto& way = ways.front();
        if (int value = ValueOf(from, way); value > highest) highest = value, best = way;
        auto* destination = transport_ ? transport_->DestinationOf(*way.back().to) : nullptr;
        if (destination && isNew(way, {destination, true})) goOn(way, {destination, true});
        if (way.back().isByVehicle)
            drawLines(way, *way.back().to);
        else if (destination)
            drawLines(way, *way.back().to, destination);
    }
    return best;
}

bool AutoPlayer::ConnectOne() {
    auto& connections = scene_.Get<ConnectionsService>();
    for (auto& building : buildings_.All()) {
        if (!building.open || !building.generator || building.isDamaged || !IsMine(building)) continue;
        const auto way = BestWay(building);
        auto* receiver = way.empty() ? nullptr : way.front().to;
        if (!receiver || receiver->isDamaged || connections.HasConnection(building, *receiver)) continue;
        auto leaves = [&](auto& line) { return line->from == &building; };
        while (auto* line = From(connections.AllConnections()).FirstOrDefault(leaves)) connections.Break((*line)->id);
        connections.Create(building, *receiver);
        Note(fmt::format("connects {} to {}", Describe(building), Describe(*receiver)));
        return true;
    }
    return false;
}

bool AutoPlayer::ArrangeTransport() {
    for (auto& building : buildings_.All()) {
        if (!building.open || !building.generator) continue;
        const auto way = BestWay(building);
        for (std::size_t hop = 1; hop < way.size(); ++hop)
            if (Arrange(*way[hop - 1].to, way[hop], building.generator->out->Resource())) return true;
    }
    return false;
}

// Sees to it that the goods leave a station or a port by this hop.
bool AutoPlayer::Arrange(Building& stop, Hop hop, ResourceId goods) {
    auto& adapter = *transport_->StorageAdapterOf(stop);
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

bool AutoPlayer::UnlockSector() {
    int next = scene_.Get<MapSectors>().Current() + 1;
    if (scene_.Get<TryUnlockSectorCommand>().TryUnlockSector(next) != Refusal::None) return false;
    Note(fmt::format("buys sector {}", next));
    return true;
}

int AutoPlayer::StepsToNextBuilding(const HexTile& tile) const {
    // Who has no line yet earns nothing: the hex between his buildings comes before his last coins are spent.
    const auto standsBeside = [&](auto& building) { return building.open && tile.hex.Distance(building.hex) == 1; };
    if (std::ranges::none_of(buildings_.All(), &Building::IsWorking) &&
        std::ranges::count_if(buildings_.All(), standsBeside) > 1)
        return -1;

    int steps = 1000;
    for (auto& building : buildings_.All())
        if ((!building.open || !IsMine(building)) && building.visible && building.Type() != BuildingTypes::Village)
            steps = std::min(steps, tile.hex.Distance(building.hex));
    return steps;
}

bool AutoPlayer::OpenHex() {
    const HexTile* nearest = nullptr;
    for (auto& tile : scene_.Get<Map>().Tiles())
        if (tile.allowOpen && (!nearest || StepsToNextBuilding(tile) < StepsToNextBuilding(*nearest))) nearest = &tile;
    if (!nearest || scene_.Get<OpenHexCommand>().TryOpenHex(nearest->hex) != Refusal::None) return false;
    Note(fmt::format("opens hex ({}, {})", nearest->hex.q, nearest->hex.r));
    return true;
}

bool AutoPlayer::Upgrade() {
    auto& prices = scene_.Get<ResourcePriceCalculator>();
    for (auto& building : buildings_.All()) {
        if (!building.connectable.isConnectedFrom || !building.generator || building.IsMaxLevelReached()) continue;
        if (!IsMine(building)) continue;
        if (building.isDamaged) continue;
        double worth = static_cast<double>(
            prices.CalculateAmountWithMaxCity(building.generator->out->Resource(), {building.id, 1}, 1));
        double gain = worth / *building.GetNextData()->generatorInterval - worth / building.generator->baseInterval;
        auto price = scene_.Get<BuildingUpgradePriceInfoProvider>().CalculateUpgradePriceForBuilding(building).amount;
        if (static_cast<double>(price) <= gain * longestPayback && TryUpgrade(building)) return true;
    }
    return false;
}

bool AutoPlayer::TryUpgrade(Building& building) {
    if (scene_.Get<UpgradeBuildingCommand>().TryUpgradeBuilding(building)) return false;
    Note(fmt::format("upgrades {} to level {}", Describe(building), building.level));
    return true;
}

std::string AutoPlayer::Report() const {
    std::string report;
    double last = 0, longestWait = 0, waitedFrom = 0;
    for (auto& deed : deeds_) {
        report += fmt::format("{:3}:{:02} {}\n", static_cast<int>(deed.second) / 60, static_cast<int>(deed.second) % 60,
                              deed.what);
        if (deed.second - last > longestWait) longestWait = deed.second - last, waitedFrom = last;
        last = deed.second;
    }
    report += fmt::format("{} deeds in {:.0f} minutes; the longest wait took {:.0f} s, from {:.0f} s on\n",
                          deeds_.size(), (buildings_.now - start_) / 60, longestWait, waitedFrom);
    for (auto& building : buildings_.All())
        if (building.generator && !building.connectable.isConnected && !building.connectable.isConnectedTo)
            report += fmt::format("not used at the end: {}\n", Describe(building));
    return report;
}

}  // namespace mapwright
