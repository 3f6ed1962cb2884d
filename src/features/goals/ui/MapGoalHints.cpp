#include "features/goals/GoalHintTexts.h"
#include "features/goals/GoalKind.h"
#include "features/goals/ui/GoalHintContext.h"
#include "features/goals/ui/GoalHintQueries.h"
#include "features/goals/ui/GoalKindViews.h"
#include "features/goals/ui/GoalWindowsTexts.h"
#include "world/connections/ConnectionBlocker.h"
#include "world/economy/Cities.h"
#include "world/economy/GoalBuilding.h"
#include "world/economy/IProductItems.h"
#include "world/economy/MapQuestsFeature.h"

namespace mapwright {
namespace {

using Goal = const GoalCounter;
using Hint = GoalHintContext;
using Queries = const GoalHintQueries;
using BuildingList = std::vector<Building*>;
namespace GoalHints = Constants::Localization::GoalHints;

Building* FirstOpen(const BuildingList& buildings) { return From(buildings).FirstOrDefault(&Building::open); }
BuildingList Open(const BuildingList& buildings) { return From(buildings).Where(&Building::open).ToVector(); }
BuildingList Unlocked(const BuildingList& buildings, Queries& queries) {
    return From(buildings).Where([&](auto* building) { return !queries.TileOf(*building).locked; }).ToVector();
}
// Refuses, with the reason, if the player can't reach any of the buildings yet.
Refusal CheckReached(const BuildingList& all, const BuildingList& reached, Queries& queries) {
    if (!reached.empty()) return Refusal::None;
    return all.empty() ? GoalHints::NOTHING_TO_DO : queries.WhatOpensMore();
}
int SectorOf(Goal& goal) { return static_cast<int>(goal.Info().targetValueN); }

// --- Hexes and sectors

// Returns a closed hex of the sector, preferably one that can be opened now.
const HexTile* NextClosedTile(const Map& map, int sector) {
    auto closed = From(map.Tiles()).Where([=](const HexTile& tile) { return tile.sector == sector && !tile.open; });
    auto* tile = closed.FirstOrDefault(&HexTile::allowOpen);
    return tile ? tile : closed.FirstOrDefault();
}

Refusal CheckHexes(Goal&, Queries& queries, const Map& map, const MapSectors& sectors) {
    auto* tile = NextClosedTile(map, sectors.Current());
    return tile && tile->allowOpen ? Refusal::None : queries.WhatOpensMore();
}

Flow<> ShowNextHex(Goal&, Hint& hint, const Map& map, const MapSectors& sectors) {
    if (auto* tile = NextClosedTile(map, sectors.Current()))
        co_await hint.PointAt(tile->hex);
    else if (sectors.Current() < sectors.MaxSector())
        co_await hint.PointAtSectorLock(sectors.Current() + 1);
}

Flow<> ShowHexOfSector(Goal& goal, Hint& hint, const Map& map) {
    if (auto* tile = NextClosedTile(map, SectorOf(goal))) co_await hint.PointAt(tile->hex);
}

Refusal CheckSectorLocks(Goal&, const MapSectors& sectors) {
    return sectors.SectorLocks().empty() ? GoalHints::NOTHING_TO_DO : Refusal::None;
}

Flow<> ShowNextSector(Goal&, Hint& hint, const MapSectors& sectors) {
    if (!sectors.SectorLocks().empty()) co_await hint.MoveToSectorLock(sectors.Current() + 1);
}

// --- Opening buildings

Flow<> ShowClosedBuildingOfType(Goal& goal, Hint& hint, Queries& queries) {
    const auto isWanted = IsOfType(goal.Info().BuildingNGuid());
    const auto closed = queries.Where([&](auto& any) { return !any.open && isWanted(any); });
    auto* nearest = queries.GetClosestBuildingToCamera(Unlocked(closed, queries));
    return hint.PointAt(nearest ? nearest : From(closed).FirstOrDefault());
}

BuildingList GetClosedBuildings(Queries& queries) {
    return queries.Where(
        [&](const Building& building) { return !building.open && queries.TileOf(building).allowOpen; });
}

Refusal CheckClosedBuildings(Goal&, Queries& queries) {
    return CheckReached(queries.Where(std::not_fn(&Building::open)), GetClosedBuildings(queries), queries);
}

Flow<> ShowBuildingToOpen(Goal&, Hint& hint, Queries& queries) {
    const auto closed = GetClosedBuildings(queries);
    if (closed.empty()) co_return;
    // Mountains count too, but players wouldn't call them buildings.
    const auto first = std::ranges::find_if_not(closed, [](auto* any) { return IsA(BuildingTypes::Mountains)(*any); });
    co_await hint.MoveTo((first == closed.end() ? closed.front() : *first)->hex);
}

// --- Selling and sending

BuildingList OpenCities(Queries& queries) {
    return Open(
        queries.Where([&](auto& any) { return IsA(BuildingTypes::City)(any) && queries.CountsAsPlayers(any); }));
}

Flow<> ShowCity(Goal&, Hint& hint, Queries& queries) { return hint.PointAt(FirstOpen(OpenCities(queries))); }

Flow<> ShowCityAfterPause(Goal& goal, Hint& hint, Queries& queries) {
    co_await Hint::Pause();
    co_await ShowCity(goal, hint, queries);
}

// Producers that the player owns or could still take. Nobody can take a rival's home.
BuildingList Producers(Goal& goal, Queries& queries) {
    return queries.QueryTileWithBuilding([&, goods = goal.Info().ResourceTypeGuid()](const Building& building) {
        return building.generator && building.data->producedResource == goods &&
               (queries.CountsAsPlayers(building) || !queries.TileOf(building).isHome);
    });
}
BuildingList OwnProducers(Goal& goal, Queries& queries) {
    const auto all = Producers(goal, queries);
    return From(all).Where([&](auto* producer) { return queries.CountsAsPlayers(*producer); }).ToVector();
}

Refusal CheckProducers(Goal& goal, Queries& queries) {
    return CheckReached(Producers(goal, queries), Unlocked(OwnProducers(goal, queries), queries), queries);
}

// Points to a producer. If a city is near enough, keeps it in view too, since that is where the goods go.
Flow<> ShowProducer(Goal& goal, Hint& hint, Queries& queries) {
    auto* producer = queries.GetClosestBuildingToCamera(OwnProducers(goal, queries));
    if (!producer || !producer->open) co_return co_await hint.PointAt(producer);
    auto* city = Least(OpenCities(queries), [&](const Building& any) { return any.hex.Distance(producer->hex); });
    if (!city || !queries.FitsOnScreen(*producer, *city)) co_return co_await hint.PointAt(producer);
    co_await hint.MoveTo(FractionalHex(producer->hex + city->hex) / 2);
    hint.TapHand(producer->hex);
}

// The ends of a line that could be drawn now, preferably one that ends close to the middle of the screen.
std::optional<std::pair<Hex, Hex>> FindPair(Goal& goal, Queries& queries, ZoomedTo zoom = ZoomedTo::Now) {
    auto ends = queries.QueryTileWithBuilding([&, type = goal.Info().BuildingMGuid()](const Building& building) {
        return building.data->guid == type && queries.CountsAsPlayers(building);
    });
    std::ranges::stable_sort(ends, {}, [&](auto* end) { return queries.GetDistanceToCamera(*end); });
    for (auto* end : ends) {
        const auto starts = queries.GetAllConnectablePairs(*end, goal.Info().BuildingNGuid());
        if (!starts.empty() && starts.front() != end && queries.FitsOnScreen(*starts.front(), *end, zoom))
            return std::pair(starts.front()->hex, end->hex);
    }
    return std::nullopt;
}

// What has to be opened before a line can be drawn, and where to start. The first three fields count in this order.
struct Gap {
    bool isUncertain = false;  // a camp is in the way, and may leave or come back
    int region = 0;            // the last one that has to be unlocked, or 0
    std::size_t hexes = 0;
    Hex first;

    auto Effort() const { return std::tuple(isUncertain, region, hexes); }
};

// Returns nothing if the sea, other buildings or a rival's home are in the way: no line can ever be drawn there.
std::optional<Gap> FindGapBetween(const Building& start, const Building& end, Queries& queries, const Map& map,
                                  const MapRules& rules) {
    const auto isBuiltToStay = [&](const HexTile& tile) { return IsEverBuiltOn(tile) && !queries.IsCamp(tile); };
    const auto sure = FindLandUnderLine(map, start, end);
    const auto land = sure ? sure : FindLandUnderLine(map, start, end, isBuiltToStay);
    if (!land) return std::nullopt;
    Gap gap{.isUncertain = !sure};
    for (Hex hex : *land) {
        auto& tile = map.At(hex);
        if (rules.IsOwnedByPlayer(tile)) continue;
        if (tile.isHome) return std::nullopt;
        if (tile.locked) gap.region = std::max(gap.region, tile.sector);
        if (gap.hexes++ == 0) gap.first = hex;
    }
    return gap.hexes > 0 ? std::optional(gap) : std::nullopt;
}

std::optional<Gap> FindSmallestGap(Goal& goal, Queries& queries, const Map& map, const MapRules& rules) {
    std::optional<Gap> smallest;
    const auto ends = queries.Where(IsOfType(goal.Info().BuildingMGuid()));
    for (auto* start : queries.Where(IsOfType(goal.Info().BuildingNGuid())))
        for (auto* end : ends) {
            const auto gap = start == end ? std::nullopt : FindGapBetween(*start, *end, queries, map, rules);
            if (gap && (!smallest || gap->Effort() < smallest->Effort())) smallest = gap;
        }
    return smallest;
}

Refusal CheckPair(Goal& goal, Queries& queries, const Map& map, const MapRules& rules) {
    if (FindPair(goal, queries)) return Refusal::None;
    if (FindPair(goal, queries, ZoomedTo::Farthest)) return GoalHints::ZOOM_OUT;
    return FindSmallestGap(goal, queries, map, rules) ? Refusal::None : GoalHints::NOTHING_TO_DO;
}

Flow<> ShowPair(Goal& goal, Hint& hint, Queries& queries, const Map& map, const MapRules& rules) {
    const auto pair = FindPair(goal, queries);
    if (!pair) {
        if (const auto gap = FindSmallestGap(goal, queries, map, rules)) co_await hint.PointAt(gap->first);
        co_return;
    }
    const auto burning = queries.Where([&](const Building& building) {
        return building.isDamaged && (building.hex == pair->first || building.hex == pair->second);
    });
    if (auto* inNeedOfRepair = FirstOpen(burning))
        co_await hint.OpenPopupAndPoint(*inNeedOfRepair);
    else
        co_await hint.PointAtConnection(pair->first, pair->second);
}

BuildingList Warehouses(Queries& queries) { return queries.Where(IsA(BuildingTypes::Warehouse)); }

Refusal CheckWarehouses(Goal&, Queries& queries) {
    const auto all = Warehouses(queries);
    return CheckReached(all, Unlocked(all, queries), queries);
}

Flow<> ShowWarehouse(Goal&, Hint& hint, Queries& queries) {
    const auto all = Unlocked(Warehouses(queries), queries);
    return hint.PointAt(queries.GetClosestBuildingToCamera(FirstOpen(all) ? Open(all) : all));
}

Flow<> ShowRocket(Goal&, Hint& hint, Queries& queries, const GoalBuilding& goal, DragCamera& camera) {
    if (!goal.Rocket()) co_return;
    const Hex hex = goal.Rocket()->hex;
    if (queries.TileOf(*goal.Rocket()).open)
        co_await camera.ForceMoveAndScaleCameraToHexBySpeed(hex, camera.CameraSizeSettings().min);
    else
        co_await hint.PointAt(hex);
}

// --- Quests

auto OfferedQuests(const MapQuestsFeature& quests) {
    return From(quests.Quests()).Where([](const Quest& quest) { return quest.building->spawned; });
}

Refusal CheckQuests(Goal&, const MapQuestsFeature& quests, Queries& queries) {
    if (OfferedQuests(quests).Any([](const Quest& quest) { return quest.building->visible; })) return Refusal::None;
    const bool bringsLandMore = From(quests.Quests()).Any([](const Quest& quest) {
        return !quest.state.activatedOnce || quest.building->spawned || quest.settings->repeatOpenHexesCount > 0;
    });
    return bringsLandMore ? queries.WhatOpensMore() : GoalHints::NOTHING_TO_DO;
}

Flow<> ShowQuest(Goal&, Hint& hint, const MapQuestsFeature& quests) {
    auto* quest = OfferedQuests(quests).FirstOrDefault(
        [](const Quest& any) { return any.building->open && !any.IsReadyToCollect(); });
    if (!quest) quest = OfferedQuests(quests).FirstOrDefault();
    if (!quest) co_return;
    co_await (quest->building->open ? hint.OpenPopup(*quest->building) : hint.PointAt(quest->building->hex));
}

// --- Upgrading buildings

BuildingList GrowingCities(Queries& queries) {
    return queries.Where([&](const Building& building) {
        return building.Type() == BuildingTypes::City && !building.IsMaxLevelReached() &&
               queries.CountsAsPlayers(building);
    });
}

Refusal CheckCities(Goal&, Queries& queries) {
    return GrowingCities(queries).empty() ? GoalHints::NOTHING_TO_DO : Refusal::None;
}

Flow<> ShowSmallestCity(Goal&, Hint& hint, Queries& queries) {
    if (auto* city = Least(Open(GrowingCities(queries)), std::mem_fn(&Building::level))) co_await hint.OpenPopup(*city);
}

BuildingList BuildingsOfType(Goal& goal, Queries& queries) {
    return queries.Where(IsOfType(goal.Info().BuildingNGuid()));
}

Refusal CheckBuildingsOfType(Goal& goal, Queries& queries) {
    const auto all = BuildingsOfType(goal, queries);
    return CheckReached(all, Unlocked(all, queries), queries);
}

Flow<> ShowUpgradeOfType(Goal& goal, Hint& hint, Queries& queries) {
    co_await Hint::Pause();
    const auto all = Unlocked(BuildingsOfType(goal, queries), queries);
    if (auto* highest = Least(Open(all), [](const Building& building) { return -building.level; }))
        co_await hint.OpenPopupAndPoint(*highest);
    else
        co_await hint.PointAt(From(all).FirstOrDefault());
}

// Returns whether coins are all that the building needs for its next level.
bool CanUpgradeBuilding(const Building& building, const Cities& cities, IProductItems& items) {
    if (!building.open || building.IsMaxLevelReached()) return false;
    if (auto* city = cities.Find(building)) return city->isUpdateAvailable;
    const auto item =
        IsProducer(building.Type()) ? items.FindItemOfProduct(building.data->producedResource) : std::nullopt;
    return item && building.level < item->maxBuildingLevel;
}

Building* LowestUpgradable(Queries& queries, const Cities& cities, IProductItems& items) {
    return Least(queries.Where([&](const Building& building) {
        return queries.CountsAsPlayers(building) && CanUpgradeBuilding(building, cities, items);
    }),
                 std::mem_fn(&Building::level));
}

Refusal CheckUpgrades(Goal&, Queries& queries, const Cities& cities, IProductItems& items) {
    return LowestUpgradable(queries, cities, items) ? Refusal::None : GoalHints::NOTHING_TO_DO;
}

Flow<> ShowAnyUpgrade(Goal&, Hint& hint, Queries& queries, const Cities& cities, IProductItems& items) {
    if (auto* building = LowestUpgradable(queries, cities, items)) co_await hint.OpenPopupAndPoint(*building);
}

Flow<> ShowUpgradeInSector(Goal& goal, Hint& hint, Queries& queries, const MapSectors& sectors) {
    co_await Hint::Pause();
    if (sectors.Current() < SectorOf(goal)) co_return co_await hint.PointAtSectorLock(SectorOf(goal));
    const auto behind = queries.Where([&](const Building& building) {
        return building.generator && queries.TileOf(building).sector == SectorOf(goal) &&
               building.level < goal.Info().targetValueM;
    });
    if (auto* open = FirstOpen(behind))
        co_await hint.OpenPopupAndPoint(*open);
    else
        co_await hint.PointAt(From(behind).FirstOrDefault());
}

}  // namespace

void AddMapGoalHints(Container& scene) {
    using namespace GoalStrategy;
    AddGoalHint(scene, OPEN_N_HEXES, {ShowNextHex, CheckHexes});
    AddGoalHint(scene, OPEN_ALL_HEXES, {ShowNextHex});
    AddGoalHint(scene, OPEN_ALL_HEXEX_IN_SECTOR, {ShowHexOfSector});
    AddGoalHint(scene, OPEN_N_SECTORS, {ShowNextSector, CheckSectorLocks});
    AddGoalHint(scene, OPEN_ALL_SECTORS, {ShowNextSector});
    AddGoalHint(scene, OPEN_BUILDING, {ShowClosedBuildingOfType});
    AddGoalHint(scene, OPEN_N_BUILDINGS, {ShowBuildingToOpen, CheckClosedBuildings});

    AddGoalHint(scene, ACCUMULATE_N_COINS, {ShowCity});
    AddGoalHint(scene, EARN_N_COIN, {ShowCityAfterPause});
    AddGoalHint(scene, RECEIVE_CITY_INCOME, {ShowCity});
    AddGoalHint(scene, SELL_RESOURCE_N_TIMES_TO_CITY, {ShowProducer, CheckProducers});
    AddGoalHint(scene, CONNECT_BUILDINGS, {ShowPair, CheckPair});
    AddGoalHint(scene, SEND_TO_WAREHOUSE, {ShowWarehouse, CheckWarehouses});
    AddGoalHint(scene, COMPLETE_N_QUESTS, {ShowQuest, CheckQuests});

    AddGoalHint(scene, UPGRADE_CITY_N_TIMES, {ShowSmallestCity, CheckCities});
    AddGoalHint(scene, LEVEL_UP_BUILDING, {ShowUpgradeOfType, CheckBuildingsOfType});
    AddGoalHint(scene, UPGRADE_N_BUILDINGS, {ShowAnyUpgrade, CheckUpgrades});
    AddGoalHint(scene, UPGRADE_ALL_BUILDINGS_IN_N_SECTOR_TO_M_LEVEL, {ShowUpgradeInSector});
}

void AddRocketGoalViews(Container& scene) {
    using namespace GoalStrategy;
    AddGoalLook(scene, SEND_N_RESOURCES_TO_ROCKET,
                {Constants::Localization::GoalDescriptions::SEND_TO_ROCKET, GoalWords::NAndResource});
    AddGoalHint(scene, SEND_N_RESOURCES_TO_ROCKET, {ShowRocket});
}

}  // namespace mapwright
