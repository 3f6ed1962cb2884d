#include "features/level_features/KeepOffLines.h"

#include <algorithm>

#include "world/connections/ConnectionsService.h"

namespace mapwright {

void KeepOffLines(std::vector<Hex>& hexes, const ConnectionsService& connections) {
    constexpr float widest = 0.5f;  // of what lies on a hex, from its middle
    for (auto& line : connections.AllConnections()) {
        const Vec2 start = line->Start(), way = line->End() - start;
        std::erase_if(hexes, [&](Hex hex) {
            const Vec2 toHex = hexLayout.HexToPixel(hex) - start;
            const float nearest = std::clamp(Dot(toHex, way) / way.SquaredLength(), 0.f, 1.f);
            return (toHex - way * nearest).Length() < widest;
        });
    }
}

}  // namespace mapwright
