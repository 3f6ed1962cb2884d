#pragma once
#include "engine/flow/Commands.h"
#include "features/transport/Transport.h"

namespace mapwright {

// `state` tells of "trains" and "boats"; `send` and `keep` select and deselect goods at a station or a port.
void AddTransportCommands(Commands& commands, Scope& scope, Transport& transport, Buildings& buildings,
                          const ResourceSettingsProvider& resources);

}  // namespace mapwright
