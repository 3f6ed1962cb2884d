#pragma once
#include "engine/flow/Flow.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class Container;
class GoalCounter;
class GoalHintContext;
class GuideStatus;
class InventoryRepository;

// What the player sees of the kinds of goals that this room counts. A later room gives its own rows theirs.
void AddGoalLooks(Container& scene);
void AddMapGoalHints(Container& scene);     // those that lead to a place on the map
void AddWindowGoalHints(Container& scene);  // those that lead into a window
void AddRocketGoalViews(Container& scene);  // for the main map alone

// What other rooms' hints are made of too.

// For what opens with a lesson: until then it comes later.
Refusal CheckGuide(const GuideStatus& guides, std::string_view guide);
// As shop and collection do.
Refusal CheckInventory(const GoalCounter& goal, const GuideStatus& guides);
// The shop's chests, and after a look at them the hand.
Flow<> ShowChests(const GoalCounter& goal, GoalHintContext& hint, KeptText anchor, float secondsToLook = 0.5f);
// The way to the upgrade of the item that the goal names.
Flow<> ShowNeededItem(const GoalCounter& goal, GoalHintContext& hint, InventoryRepository& inventory);

}  // namespace mapwright
