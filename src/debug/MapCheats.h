#pragma once
#include "engine/flow/Commands.h"
#include "engine/flow/Container.h"
#include "engine/flow/Scope.h"

namespace mapwright {

// Shortcuts for testers, in the console and in scripts, while the map is on the screen.
void AddMapCheats(Commands& commands, Scope& scope, Container& services);

// "work 3" plays either map for so many minutes, or until a window or a lesson comes: those are left to fingers.
void AddWork(Commands& commands, Scope& scope, Container& services);

}  // namespace mapwright
