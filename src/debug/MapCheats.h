#pragma once
#include "engine/flow/Commands.h"
#include "engine/flow/Container.h"
#include "engine/flow/Scope.h"

namespace mapwright {

// Shortcuts for testers, in the console and in scripts, while the map is on the screen.
void AddMapCheats(Commands& commands, Scope& scope, Container& services);

// "play 3" plays either map for 3 minutes, or until a window or a lesson comes; "play 3 thrifty" spends no crystals on
// the way. "work 3" does only what can be done on the map itself, and leaves what windows offer to fingers.
void AddWork(Commands& commands, Scope& scope, Container& services);

}  // namespace mapwright
