#pragma once

namespace mapwright {

class Commands;
class GoalService;
class Scope;

// What scripts and the console can do with the level's goals, and what `state` tells of them.
void AddGoalCommands(Scope& scope, Commands& commands, GoalService& goals);

}  // namespace mapwright
