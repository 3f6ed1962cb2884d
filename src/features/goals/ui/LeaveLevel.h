#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

class GoalService;
class Navigator;

// Asks once, saying what stays behind. If the player agrees, starts the next level. Returns whether they have left.
Flow<bool> LeaveLevel(Navigator& navigator, GoalService& goals);

}  // namespace mapwright
