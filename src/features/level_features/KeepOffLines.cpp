#include "features/level_features/KeepOffLines.h"

#include <algorithm>

#include "world/connections/ConnectionsService.h"

namespace mapwright {

void KeepOffLines(std::vector<Hex>& hexes, const ConnectionsService& connections) {
    constexpr float reach = 0.6f;          // of what lies on a hex, from its middle
    constexpr Vec2 middleOnHex{0, 0.35f};  // it stands, or hovers
    auto clear = hexes;
    for (auto& line : connections.AllConnections()) {
        const Vec2 start = line->Start(), way = line->End() - start;
        std::erase_if(clear, [&](Hex hex) {
            const Vec2 toMiddle = hexLayout.HexToPixel(hex) + middleOnHex - start;
            const float nearest = std::clamp(Dot(toMiddle, way) / way.SquaredLength(), 0.f, 1.f);
            return (toMiddle - way * nearest).Length() < reach;
        });
    }
    if (!clear.empty()) hexes = std::move(clear);
}

}  // namespace mapwright
