#pragma once
#include <cstdint>

namespace mapwright {

class PriceIncrementDataLayer;
class WalletService;
struct CtSectorInfo;
struct LevelData;

// While the player is away, rivals take the land around the player's home, and capturing it from them costs several
// times as much. So a player who comes late to a new level starts with more coins.
struct LatecomerCoins {
    WalletService& wallet;
    const LevelData& level;
    const PriceIncrementDataLayer& increments;
    const CtSectorInfo& land;

    void Give(std::int64_t secondsLate) const;
};

}  // namespace mapwright
