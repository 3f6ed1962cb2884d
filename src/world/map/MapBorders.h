#pragma once

namespace mapwright {

class Map;

// Marks the edges of each hex where its sector or the land ends, and the hexes that touch the sea.
void UpdateBorders(Map& map);

}  // namespace mapwright
