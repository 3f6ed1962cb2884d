#pragma once
#include "features/goals/GoalKind.h"

namespace mapwright {

class Inventory;
class ResourceStorage;

// The rows of the table that count what the goals' room can see. Later rooms add their own.
void AddCurrencyGoalKinds(Container& scene);
void AddMapGoalKinds(Container& scene);       // hexes, sectors and the buildings on them
void AddTradeGoalKinds(Container& scene);     // lines, deliveries, sales and quests
void AddUpgradeGoalKinds(Container& scene);   // of buildings and items
void AddRocketGoalKind(Container& scene);     // for the main map alone
void AddActivityGoalKinds(Container& scene);  // levels, days, purchases and ads

void CountLosses(GoalCounter& goal, ResourceStorage& storage);
// Every level of any of its items. It is complete at once if none of them has so many levels left.
void CountItemUpgrades(GoalCounter& goal, Inventory& inventory);

}  // namespace mapwright
