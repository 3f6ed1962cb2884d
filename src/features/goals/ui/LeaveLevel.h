#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

class GoalService;
class Navigator;

// Takes the player to the next level, after asking once and saying what stays behind. Returns whether they have left.
Flow<bool> LeaveLevel(Navigator& navigator, GoalService& goals);

}  // namespace mapwright
