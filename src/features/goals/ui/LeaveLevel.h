#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

class GoalService;
class Navigator;

// How the player goes on to the next level: he is asked once, and told what stays behind. Gives whether he has left.
Flow<bool> LeaveLevel(Navigator& navigator, GoalService& goals);

}  // namespace mapwright
