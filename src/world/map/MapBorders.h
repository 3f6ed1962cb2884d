#pragma once

#include <vector>

#include "world/map/Hex.h"

namespace mapwright {

class Map;

// Draws an edge wherever a sector or the land ends, and lets the sea wash around the coast.
void UpdateBorders(Map& map);

// The hexes that touch the map without being part of it, each once.
std::vector<Hex> EmptyTiles(const Map& map);

}  // namespace mapwright
