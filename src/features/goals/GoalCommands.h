#pragma once
#include "engine/data/Json.h"

namespace mapwright {

class Commands;
class GoalItem;
class GoalService;
class IGoalService;
class Scope;

// What scripts and the console can do with the goals of either map, and what `state` says about them.
void AddGoalCommands(Scope& scope, Commands& commands, IGoalService& goals);
void AddLevelGoalCommands(Scope& scope, Commands& commands, GoalService& goals);  // with the level's chest

// What `state` says about a goal of any chain.
Json Describe(const GoalItem& goal);

}  // namespace mapwright
