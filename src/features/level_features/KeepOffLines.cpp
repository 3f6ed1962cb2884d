#include "features/level_features/KeepOffLines.h"

#include "world/connections/ConnectionsService.h"

namespace mapwright {

void KeepOffLines(std::vector<Hex>& hexes, const ConnectionsService& connections) {
    constexpr float reach = 0.6f;          // how far a coin or a chest extends from its middle
    constexpr Vec2 middleOnHex{0, 0.35f};  // from the hex's middle to its own, since it stands or hovers
    auto clear = hexes;
    for (auto& line : connections.AllConnections()) {
        std::erase_if(clear, [&](Hex hex) {
            return DistanceToLine(hexLayout.HexToPixel(hex) + middleOnHex, line->Start(), line->End()) < reach;
        });
    }
    if (!clear.empty()) hexes = std::move(clear);
}

}  // namespace mapwright
