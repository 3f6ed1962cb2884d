#pragma once
#include "features/level_features/map_coins/MapCoinsFeature.h"

namespace mapwright {

class InventoryFeature;
class SoftUpgradesService;
struct LevelData;

// On the main map, coins appear one at a time, anywhere. A coin is worth a part of a minute's income, and more with
// upgrades and the piggy bank.
class MainMapCoinRules : public IMapCoinRules {
public:
    MainMapCoinRules(const LevelData& level, const SoftUpgradesService& upgrades, InventoryFeature& inventory)
        : level_(level), upgrades_(upgrades), inventory_(inventory) {}

    std::vector<std::vector<Hex>> GroupHexes(const std::vector<Hex>& free) override { return {free}; }
    float CalculateAward(float gpm) override;

private:
    const LevelData& level_;
    const SoftUpgradesService& upgrades_;
    InventoryFeature& inventory_;
};

}  // namespace mapwright
