#pragma once
#include "engine/flow/Commands.h"
#include "engine/flow/Scope.h"
#include "world/levels/MapComposer.h"

namespace mapwright {

// Adds what the command "state" tells scripts and testers about the map.
void AddMapCommands(Commands& commands, Scope& scope, const MapServices& services,
                    const ResourceSettingsProvider& resources);

}  // namespace mapwright
