#pragma once
#include "engine/flow/Flow.h"

namespace mapwright {

class Container;

// What scripts and testers see of the map, and how they touch it: "tap hex 3 4", "look 3 4", "state".
void AddMapCommands(Container& scene, Scope& scope);

}  // namespace mapwright
