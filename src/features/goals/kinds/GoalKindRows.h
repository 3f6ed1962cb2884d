#pragma once
#include "features/goals/GoalKind.h"

namespace mapwright {

class Inventory;
class ResourceStorage;

// These add the goal kinds that count what earlier folders provide. Later features add their own kinds.
void AddCurrencyGoalKinds(Container& scene);
void AddMapGoalKinds(Container& scene);       // hexes, sectors and the buildings on them
void AddTradeGoalKinds(Container& scene);     // lines, deliveries, sales and quests
void AddUpgradeGoalKinds(Container& scene);   // of buildings and items
void AddRocketGoalKind(Container& scene);     // for the main map only
void AddActivityGoalKinds(Container& scene);  // levels, days, purchases and ads

void CountLosses(GoalCounter& goal, ResourceStorage& storage);
// Counts every new level of any item. The goal is complete at once if no item has as many levels left as it asks for.
void CountItemUpgrades(GoalCounter& goal, Inventory& inventory);

}  // namespace mapwright
