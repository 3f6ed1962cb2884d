#pragma once
#include "engine/flow/Commands.h"
#include "engine/flow/Container.h"
#include "engine/flow/Scope.h"

namespace mapwright {

// Adds commands with which scripts take shortcuts while the map is shown.
void AddMapCheats(Commands& commands, Scope& scope, Container& services);

// "play 3" plays either map for 3 minutes, or until a window or a lesson appears; "play 3 thrifty" spends no crystals
// meanwhile. "work 3" does only what can be done on the map itself, and leaves everything in windows to the script.
void AddWork(Commands& commands, Scope& scope, Container& services);

}  // namespace mapwright
