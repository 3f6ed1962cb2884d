#include "debug/HexGraphDebug.h"

#include "world/map/HexLayout.h"
#include "world/map/Map.h"
#include "world/map/Pathfinding.h"

namespace mapwright {

void HexGraphDebug::AddTo(const MapFrame& frame) {
    if (!isShown) return;
    constexpr WorldBatch::Layer top = 255;
    constexpr Color black{0, 0, 0}, blue{0, 0, 1};
    for (auto& tile : map_.Tiles()) {
        const Vec3 start = hexLayout.HexToPixel3(tile.hex) + Vec3{0, 0.2f, 0};
        for (Hex next : WaysFrom(map_, tile.hex)) {
            const Vec3 end = hexLayout.HexToPixel3(next), side{(end.z - start.z) / 4, 0, (start.x - end.x) / 4};
            const WorldVertex wedge[] = {{start - side, black}, {start + side, black}, {end, blue}};
            frame.batch.AddTriangles(top, wedge);
        }
    }
}

}  // namespace mapwright
