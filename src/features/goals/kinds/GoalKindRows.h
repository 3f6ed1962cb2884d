#pragma once
#include "features/goals/GoalKind.h"

namespace mapwright {

class Inventory;
class ResourceStorage;

// The kinds of goals that count what earlier folders provide. Later features add their own kinds.
void AddCurrencyGoalKinds(Container& scene);
void AddMapGoalKinds(Container& scene);       // hexes, sectors and the buildings on them
void AddTradeGoalKinds(Container& scene);     // lines, deliveries, sales and quests
void AddUpgradeGoalKinds(Container& scene);   // of buildings and items
void AddRocketGoalKind(Container& scene);     // for the main map alone
void AddActivityGoalKinds(Container& scene);  // levels, days, purchases and ads

void CountLosses(GoalCounter& goal, ResourceStorage& storage);
// Counts every new level of any item. Complete at once if no item has as many levels left as the goal asks for.
void CountItemUpgrades(GoalCounter& goal, Inventory& inventory);

}  // namespace mapwright
