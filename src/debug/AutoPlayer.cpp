#include "debug/AutoPlayer.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <set>

#include "features/goals/GoalService.h"
#include "features/rewards/RewardService.h"
#include "features/rewards/inventory/InventoryFeature.h"

namespace mapwright {
namespace {

constexpr double secondsForADeed = 3;
constexpr double longestPayback = 150;  // seconds in which an upgrade must earn its price

}  // namespace

AutoPlayer::AutoPlayer(Container& scene, std::function<void(double)> pass)
    : scene_(scene),
      pass_(std::move(pass)),
      buildings_(scene.Get<Buildings>()),
      start_(buildings_.now),
      routes_(scene.Make<GoodsRoutes>(GoodsRoutes::IsAskedFor(std::bind_front(&AutoPlayer::AdvancesAGoal, this)))) {}

bool AutoPlayer::Play(double seconds, const std::function<bool()>& mayGoOn) {
    for (double end = buildings_.now + seconds; buildings_.now < end && mayGoOn() && !HasFinishedLevel();) {
        PickUpCoins();
        DoSomething();
        pass_(secondsForADeed);
    }
    return HasFinishedLevel();
}

void AutoPlayer::Compete(double seconds, const std::function<bool()>& mayGoOn) {
    for (const double end = buildings_.now + seconds; buildings_.now < end && mayGoOn(); pass_(secondsForADeed)) {
        PickUpCoins();
        std::ignore = ClaimGoal() || RollMachine() || EmployAdvisor() || BuyAnySoftUpgrade() || GrowCity() ||
                      SeeToLines() || CaptureForGoods() || Upgrade();
    }
}

void AutoPlayer::Work(double seconds, const std::function<bool()>& mayGoOn) {
    const bool hasRivals = scene_.Get<MapRules>().owners != HexOwners::PlayerOnly;
    for (const double end = buildings_.now + seconds; buildings_.now < end && mayGoOn(); pass_(secondsForADeed)) {
        PickUpCoins();
        if (GrowCity() || SeeToLines()) continue;
        if (hasRivals)
            std::ignore = CaptureForGoods() || Upgrade();
        else
            std::ignore = Repair() || CollectQuest() || UpgradeForGoal() || UnlockSector() || OpenHex() || Upgrade();
    }
}

bool AutoPlayer::IsOwnedByPlayer(const Building& building) const {
    return scene_.Get<MapRules>().IsOwnedByPlayer(scene_.Get<Map>().At(building.hex));
}

bool AutoPlayer::DoSomething() {
    if (ClaimGoal() || OpenLevelChest() || Repair()) return true;
    if (IsSavingUp()) return CollectQuest() || GrowCity() || SeeToLines();
    if (UpgradeForGoal() || BuySoftUpgradeForGoal()) return true;
    if (StartBooster() || PayInvestor() || UseVillage()) return true;
    return CollectQuest() || OpenChest() || UpgradeItem() || EmployAdvisor() || GrowCity() || SeeToLines() ||
           UnlockSector() || BuySoftUpgrade() || OpenHex() || Upgrade() || OpenMapChest();
}

void AutoPlayer::Note(std::string what, DeedKind kind) {
    deeds_.push_back({buildings_.now - start_, std::move(what), kind});
}

std::string AutoPlayer::Describe(const Building& building) {
    return fmt::format("{} ({}, {})", building.data->title, building.hex.q, building.hex.r);
}

bool AutoPlayer::CollectQuest() {
    auto& quests = scene_.Get<MapQuestsFeature>();
    for (auto& quest : quests.Quests()) {
        if (quests.TryCollectQuest(*quest.building) != Refusal::None) continue;
        Note(fmt::format("collects quest {}", ++quests_));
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

// Spends stars only on items that improve goods made on this map, or the whole map. A new item costs no stars.
bool AutoPlayer::UpgradeItem() {
    auto& inventory = scene_.Get<InventoryFeature>();
    if (!inventory.AreItemsOffered()) return false;
    for (auto& item : inventory.Items()) {
        auto worksWithIt = [&](const Building& building) {
            return building.connectable.isConnectedFrom &&
                   inventory.TryGetItemByResource(building.data->producedResource) == &item;
        };
        if (!inventory.Upgrades().IsItemCanBeUpgraded(item)) continue;
        const bool isIdle = item.settings.BoostsBuildings() && std::ranges::none_of(buildings_.All(), worksWithIt);
        if (item.Exists() && isIdle) continue;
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

bool AutoPlayer::UnlockSector() {
    int next = scene_.Get<MapSectors>().Current() + 1;
    if (scene_.Get<TryUnlockSectorCommand>().TryUnlockSector(next) != Refusal::None) return false;
    Note(fmt::format("buys sector {}", next));
    return true;
}

int AutoPlayer::StepsToNextBuilding(const HexTile& tile) const {
    // A player without a line earns nothing, so the hex between two of their buildings has to be opened before the last
    // coins are spent.
    const auto standsBeside = [&](auto& building) { return building.open && tile.hex.Distance(building.hex) == 1; };
    if (std::ranges::none_of(buildings_.All(), &Building::IsWorking) &&
        std::ranges::count_if(buildings_.All(), standsBeside) > 1)
        return -1;

    int steps = 1000;
    for (auto& building : buildings_.All())
        if ((!building.open || !IsOwnedByPlayer(building)) && building.visible &&
            building.Type() != BuildingTypes::Village)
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
        if (!IsOwnedByPlayer(building)) continue;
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
    if (scene_.Get<UpgradeBuildingCommand>().TryUpgradeBuilding(building).IsRefused()) return false;
    Note(fmt::format("upgrades {} to level {}", Describe(building), building.level));
    return true;
}

double AutoPlayer::LongestWait() const {
    double last = 0, longest = 0;
    std::set<std::string_view> known;
    for (auto& deed : deeds_)
        if (deed.kind == DeedKind::Progress && known.insert(deed.what).second)
            longest = std::max(longest, deed.second - std::exchange(last, deed.second));
    return longest;
}

std::vector<std::string> AutoPlayer::Unused() const {
    std::vector<std::string> unused;
    for (auto& building : buildings_.All())
        if (building.generator && !building.connectable.isConnected && !building.connectable.isConnectedTo)
            unused.push_back(Describe(building));
    return unused;
}

std::string AutoPlayer::Report() const {
    std::string report;
    for (auto& deed : deeds_)
        report += fmt::format("{:3}:{:02} {}\n", static_cast<int>(deed.second) / 60, static_cast<int>(deed.second) % 60,
                              deed.what);
    IsAskedFor([&](const GoalInfo& goal) {
        report += fmt::format("still to do: {}\n", WriteJson(goal));
        return false;
    });
    for (auto& building : buildings_.All()) {
        for (auto& line : scene_.Get<ConnectionsService>().AllConnections())
            if (line->from == &building)
                report += fmt::format("{} serves {}\n", Describe(building), Describe(*line->to));
        for (auto* storage : building.storages)
            if (auto* goods = scene_.Get<ResourceSettingsProvider>().TryGetResourceType(storage->Resource());
                goods && storage->Count() > 0)
                report += fmt::format("{} holds {} {}\n", Describe(building), storage->Count(), goods->title);
    }
    return report + fmt::format("{} deeds in {:.0f} minutes; the longest wait took {:.0f} s\nnot used at the end: {}\n",
                                deeds_.size(), (buildings_.now - start_) / 60, LongestWait(),
                                fmt::join(Unused(), ", "));
}

}  // namespace mapwright
