#include "world/map/MapBorders.h"

#include "world/map/Map.h"

namespace mapwright {

void UpdateBorders(Map& map) {
    for (auto& tile : map.Tiles()) {
        HexTile& edited = map.Edit(tile.hex);
        edited.borders = 0;
        edited.water = false;
        for (int direction = 0; direction < 6; ++direction) {
            auto* neighbour = map.Neighbour(tile, direction);
            if (!neighbour) edited.water = true;
            if (!neighbour || neighbour->sector != tile.sector) edited.borders |= 1 << direction;
        }
    }
}

}  // namespace mapwright
