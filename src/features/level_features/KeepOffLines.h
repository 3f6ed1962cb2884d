#pragma once
#include <vector>

#include "world/map/Hex.h"

namespace mapwright {

class ConnectionsService;

// Removes the hexes under lines, because a coin or a chest there would take taps that are meant for the line. If there
// are no other hexes, all stay: a goal may be waiting for one.
void KeepOffLines(std::vector<Hex>& hexes, const ConnectionsService& connections);

}  // namespace mapwright
