#pragma once
#include <cstdint>

namespace mapwright {

class PriceIncrementDataLayer;
class WalletService;
struct CtSectorInfo;
struct LevelData;

// While the player isn't there, his rivals take the land around his home, and from them it costs several times as much.
// So whoever comes late to a new level begins it with more coins.
struct LatecomerCoins {
    WalletService& wallet;
    const LevelData& level;
    const PriceIncrementDataLayer& increments;
    const CtSectorInfo& land;

    void Give(std::int64_t secondsLate) const;
};

}  // namespace mapwright
