#pragma once
#include "engine/flow/Commands.h"
#include "features/transport/Transport.h"

namespace mapwright {

// Adds "trains" and "boats" to `state`, and the commands `send` and `keep`, which select and deselect goods at a
// station or a port.
void AddTransportCommands(Commands& commands, Scope& scope, Transport& transport, Buildings& buildings,
                          const ResourceSettingsProvider& resources);

}  // namespace mapwright
