#pragma once

namespace mapwright {

class Commands;
class GoalService;
class IGoalService;
class Scope;

// What scripts and the console can do with the goals of either map, and what `state` tells of them.
void AddGoalCommands(Scope& scope, Commands& commands, IGoalService& goals);
void AddLevelGoalCommands(Scope& scope, Commands& commands, GoalService& goals);  // with the level's chest

}  // namespace mapwright
