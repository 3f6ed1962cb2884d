#pragma once

namespace mapwright {

class Map;

// Marks the edges of each hex where its sector or the land ends, and the hexes that the sea washes around.
void UpdateBorders(Map& map);

}  // namespace mapwright
