#pragma once

namespace mapwright {

class Map;

// Draws an edge wherever a sector or the land ends, and lets the sea wash around the coast.
void UpdateBorders(Map& map);

}  // namespace mapwright
