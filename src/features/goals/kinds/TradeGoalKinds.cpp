#include "engine/base/Log.h"
#include "features/goals/kinds/GoalKindRows.h"
#include "world/connections/ConnectionsService.h"
#include "world/economy/Cities.h"
#include "world/economy/GoalBuilding.h"
#include "world/economy/MapQuestsFeature.h"
#include "world/levels/GoalInfoProvider.h"
#include "world/map/Map.h"
#include "world/map/MapRules.h"

namespace mapwright {

namespace {

void CountCityIncome(GoalCounter& goal, Cities& cities) {
    goal.On(cities.Sold, [&](const City&, Amount coins) { goal.Add(coins); });
}

// On a map with rivals, their buildings don't count.
auto CountsAsPlayers(const Map& map, const MapRules& rules) {
    return [&](const Building& building) { return rules.CountsAsPlayers(map.At(building.hex)); };
}

void CountSales(GoalCounter& goal, Cities& cities, const Map& map, const MapRules& rules) {
    for (auto& city : cities.All())
        if (auto* storage = city.building->FindByResource(goal.Info().ResourceTypeGuid()))
            goal.On(storage->AddedOrRemoved, [&, countsAsPlayers = CountsAsPlayers(map, rules)] {
                if (countsAsPlayers(*city.building)) goal.Add(1);
            });
}

// Counts lines in either direction.
void CountLines(GoalCounter& goal, ConnectionsService& lines, const Map& map, const MapRules& rules) {
    const auto n = goal.Info().BuildingNGuid(), m = goal.Info().BuildingMGuid();
    if (n.Empty() || m.Empty())
        return Log::Error("ConnectBuildingsGoalStrategy", "Incorrect goal info for {}. Found empty building types.",
                          "ConnectBuildingsGoalStrategy");
    auto joinsThem = [n, m, countsAsPlayers = CountsAsPlayers(map, rules)](const std::unique_ptr<MapConnection>& line) {
        const auto from = line->from->data->guid, to = line->to->data->guid;
        return ((from == n && to == m) || (from == m && to == n)) && countsAsPlayers(*line->from) &&
               countsAsPlayers(*line->to);
    };
    goal.Recount([&, joinsThem] { goal.Set(std::ranges::count_if(lines.AllConnections(), joinsThem)); },
                 lines.ConnectionAdded, lines.ConnectionBroke);
}

void CountDeliveriesToWarehouses(GoalCounter& goal, ConnectionsService& lines, const Map& map, const MapRules& rules) {
    goal.On(lines.ResourceReceived, [&, countsAsPlayers = CountsAsPlayers(map, rules)](const Building& receiver) {
        if (receiver.Type() == BuildingTypes::Warehouse && countsAsPlayers(receiver)) goal.Add(1);
    });
}

// The rocket works through these goals one at a time, whether they run or not, so only the rocket knows their progress.
void FollowRocket(GoalCounter& goal, GoalBuilding& rocket, GoalInfoProvider& level) {
    if (!rocket.Rocket()) return;
    const auto tasks = level.CurrentLevelRocketGoals();
    const auto task = std::ranges::find(tasks, goal.Info().id, &GoalInfo::id) - tasks.begin();
    auto count = [&goal, &rocket, task] {
        if (rocket.IsCompleted() || task < rocket.CurrentTaskIndex()) return goal.Complete();
        goal.Set(task == rocket.CurrentTaskIndex() ? rocket.Rocket()->storages.front()->Count() : 0);
    };
    goal.Recount(count, rocket.ResourceReceived, rocket.TaskCompleted);
}

void CountQuestsOfLevel(GoalCounter& goal, MapQuestsFeature& quests) {
    goal.Recount([&] { goal.Set(quests.CompletedQuestsAmount()); }, quests.QuestCollected);
}

void CountNewQuests(GoalCounter& goal, MapQuestsFeature& quests) { goal.AddOneOn(quests.QuestCollected); }

}  // namespace

void AddTradeGoalKinds(Container& scene) {
    using namespace GoalStrategy;
    AddGoalKind(scene, {.id = RECEIVE_CITY_INCOME, .count = CountCityIncome});
    AddGoalKind(scene, {.id = SELL_RESOURCE_N_TIMES_TO_CITY, .count = CountSales});
    AddGoalKind(scene, {.id = CONNECT_BUILDINGS, .count = CountLines});
    AddGoalKind(scene, {.id = SEND_TO_WAREHOUSE, .count = CountDeliveriesToWarehouses});
    AddGoalKind(scene, {.id = COMPLETE_N_QUESTS, .count = CountQuestsOfLevel});
    AddGoalKind(scene, {.id = COMPLETE_N_QUESTS, .variant = sinceGoalBegan, .count = CountNewQuests});
}

void AddRocketGoalKind(Container& scene) {
    AddGoalKind(scene, {.id = GoalStrategy::SEND_N_RESOURCES_TO_ROCKET, .count = FollowRocket});
}

}  // namespace mapwright
