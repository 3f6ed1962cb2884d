#include "debug/HexGraphDebug.h"

#include "engine/draw/WorldBatch.h"
#include "world/map/HexLayout.h"
#include "world/map/Map.h"
#include "world/map/Pathfinding.h"

namespace mapwright {

void DrawGraph(const Map& map, WorldBatch& batch) {
    constexpr WorldBatch::Layer top = 255;
    constexpr Color black{0, 0, 0}, blue{0, 0, 1};
    for (auto& tile : map.Tiles()) {
        auto start = hexLayout.HexToPixel3(tile.hex) + Vec3{0, 0.2f, 0};
        for (Hex next : WaysFrom(map, tile.hex)) {
            auto end = hexLayout.HexToPixel3(next);
            Vec3 side{(end.z - start.z) / 4, 0, (start.x - end.x) / 4};
            WorldVertex wedge[] = {{start - side, black}, {start + side, black}, {end, blue}};
            batch.AddTriangles(top, wedge);
        }
    }
}

}  // namespace mapwright
