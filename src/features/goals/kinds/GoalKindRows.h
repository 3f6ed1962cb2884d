#pragma once
#include "features/goals/GoalKind.h"

namespace mapwright {

class Inventory;

// The rows of the table that count what the goals' room can see. Later rooms add their own.
void AddCurrencyGoalKinds(Container& scene);
void AddMapGoalKinds(Container& scene);       // hexes, sectors and the buildings on them
void AddTradeGoalKinds(Container& scene);     // lines, deliveries, sales and quests
void AddUpgradeGoalKinds(Container& scene);   // of buildings and items
void AddActivityGoalKinds(Container& scene);  // levels, days, purchases and ads

// Every level of any of its items. It is complete at once if none of them has so many levels left.
void CountItemUpgrades(GoalCounter& goal, Inventory& inventory);

}  // namespace mapwright
