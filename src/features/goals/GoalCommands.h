#pragma once
#include "engine/data/Json.h"

namespace mapwright {

class Commands;
class GoalItem;
class GoalService;
class IGoalService;
class Scope;

// Adds the commands with which scripts and the console control the goals of either map, and the goals' part of `state`.
void AddGoalCommands(Scope& scope, Commands& commands, IGoalService& goals);
void AddLevelGoalCommands(Scope& scope, Commands& commands, GoalService& goals);  // for the level's chest

// Describes a goal of any chain, for `state`.
Json Describe(const GoalItem& goal);

}  // namespace mapwright
