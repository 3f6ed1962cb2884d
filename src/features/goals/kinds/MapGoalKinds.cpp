#include "features/goals/kinds/GoalKindRows.h"
#include "world/economy/Buildings.h"
#include "world/economy/TryUnlockSectorCommand.h"
#include "world/map/MapRules.h"
#include "world/map/MapSectors.h"

namespace mapwright {

namespace {

int SectorOf(const GoalCounter& goal) { return static_cast<int>(goal.Info().targetValueN); }

// Only the player's hexes count, since rivals open hexes too.
void CountNewHexes(GoalCounter& goal, Map& map, const MapRules& rules) {
    goal.On(map.Opened, [&](Hex hex) {
        if (rules.CountsAsPlayers(map.At(hex))) goal.Add(1);
    });
}

Amount AllHexes(GoalCounter&, Map& map) { return std::ssize(map.Tiles()); }

void CountOpenHexes(GoalCounter& goal, Map& map) {
    goal.Recount([&] { goal.SetLatched(map.OpenCount()); }, map.Opened);
}

Amount HexesOfSector(GoalCounter& goal, Map& map) { return map.TileCount(SectorOf(goal)); }

void CountOpenHexesOfSector(GoalCounter& goal, Map& map) {
    goal.Recount([&] { goal.SetLatched(map.OpenCount(SectorOf(goal))); }, map.Opened);
}

void CountNewSectors(GoalCounter& goal, TryUnlockSectorCommand& sectors) { goal.AddOneOn(sectors.OnSectorUnlocked); }

Amount AllSectors(GoalCounter&, Map& map) { return map.MaxSector(); }

void CountUnlockedSectors(GoalCounter& goal, MapSectors& sectors) {
    goal.Recount([&] { goal.Set(sectors.Current()); }, sectors.CurrentSectorChanged);
}

void CountOpenBuildingsOfType(GoalCounter& goal, Map& map, Buildings& buildings) {
    auto isOpen = [&map, type = goal.Info().BuildingNGuid()](const Building& building) {
        return building.data->guid == type && building.spawned && map.At(building.hex).open;
    };
    goal.Recount([&, isOpen] { goal.Set(std::ranges::count_if(buildings.All(), isOpen)); }, map.Opened);
}

void CountNewBuildings(GoalCounter& goal, Map& map, const MapRules& rules, Buildings& buildings) {
    goal.On(map.Opened, [&](Hex hex) {
        if (buildings.TryGetBuilding(hex) && rules.CountsAsPlayers(map.At(hex))) goal.Add(1);
    });
}

}  // namespace

void AddMapGoalKinds(Container& scene) {
    using namespace GoalStrategy;
    AddGoalKind(scene, {.id = OPEN_N_HEXES, .count = CountNewHexes});
    AddGoalKind(scene, {.id = OPEN_ALL_HEXES, .target = AllHexes, .count = CountOpenHexes});
    AddGoalKind(scene, {.id = OPEN_ALL_HEXEX_IN_SECTOR, .target = HexesOfSector, .count = CountOpenHexesOfSector});
    AddGoalKind(scene, {.id = OPEN_N_SECTORS, .count = CountNewSectors});
    AddGoalKind(scene, {.id = OPEN_ALL_SECTORS, .target = AllSectors, .count = CountUnlockedSectors});
    AddGoalKind(scene, {.id = OPEN_BUILDING, .count = CountOpenBuildingsOfType});
    AddGoalKind(scene, {.id = OPEN_N_BUILDINGS, .count = CountNewBuildings});
}

}  // namespace mapwright
