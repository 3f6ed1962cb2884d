#pragma once
#include <vector>

#include "world/map/Hex.h"

namespace mapwright {

class ConnectionsService;

// Leaves out the hexes under lines, unless there are no others: what lies there would take the taps that are meant for
// these, but a goal may wait for it.
void KeepOffLines(std::vector<Hex>& hexes, const ConnectionsService& connections);

}  // namespace mapwright
