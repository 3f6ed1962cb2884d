#include "features/level_features/map_coins/MainMapCoinRules.h"

#include "features/level_features/soft_upgrades/SoftUpgradesService.h"
#include "features/rewards/inventory/InventoryFeature.h"
#include "services/core/catalogues/LevelsSettings.h"

namespace mapwright {

float MainMapCoinRules::CalculateAward(float gpm) {
    const auto* item = inventory_.TryGetItemByType(InventoryItemTypes::MAP_COIN_BONUS);
    const float ofItem = item ? item->CurrentMultiplierBonus() - 1 : 0;  // without the 1, which `ofUpgrades` contains
    const float ofUpgrades = static_cast<float>(upgrades_.GetMapCoinsBonus()) * 0.01f + 1;
    return (ofItem + ofUpgrades) * (level_.mapCoinAwardK * gpm);
}

}  // namespace mapwright
