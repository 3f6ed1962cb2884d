#pragma once
#include "engine/flow/Flow.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class Container;
class GoalCounter;
class GoalHintContext;
class GuideStatus;
class InventoryRepository;

// These add the looks and hints of the goal kinds that this feature counts. Later features do the same for theirs.
void AddGoalLooks(Container& scene);
void AddMapGoalHints(Container& scene);     // hints that lead to a place on the map
void AddWindowGoalHints(Container& scene);  // hints that lead into a window
void AddRocketGoalViews(Container& scene);  // for the main map only

// Parts of hints that later features use too.

// Refuses what a lesson unlocks until the player has had that lesson.
Refusal CheckGuide(const GuideStatus& guides, std::string_view guide);
// Does the same for the lesson that unlocks the shop and the collection.
Refusal CheckInventory(const GoalCounter& goal, const GuideStatus& guides);
// Opens the shop at its chests, and shows the hand once the player has had time to look at them.
Flow<> ShowChests(const GoalCounter& goal, GoalHintContext& hint, KeptText anchor, float secondsToLook = 0.5f);
// Leads to the upgrade of the item that the goal names.
Flow<> ShowNeededItem(const GoalCounter& goal, GoalHintContext& hint, InventoryRepository& inventory);

}  // namespace mapwright
