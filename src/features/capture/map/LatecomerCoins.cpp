#include "features/capture/map/LatecomerCoins.h"

#include <algorithm>

#include "services/core/catalogues/LevelsSettings.h"
#include "services/core/session/TimeService.h"
#include "world/economy/LevelSectorInfo.h"
#include "world/economy/PriceIncrementDataLayer.h"
#include "world/economy/WalletService.h"

namespace mapwright {

// After a day, rivals have surrounded the player's home, so the amount stops growing.
void LatecomerCoins::Give(std::int64_t secondsLate) const {
    const float partTaken = std::clamp(static_cast<float>(secondsLate) / secondsPerDay, 0.f, 1.f);
    const float more = partTaken * std::max(land.enemyTileCaptureCoeff - 1, 0.f);
    wallet.Coin().Add(Truncate(more * increments.GetStartLevelCoins() * static_cast<float>(level.moneyOnStart)));
}

}  // namespace mapwright
