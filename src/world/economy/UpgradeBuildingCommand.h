#pragma once
#include <cstdint>

#include "world/economy/Cities.h"
#include "world/economy/Refusal.h"

namespace mapwright {

class IProductItems;

// The number of upgrades on this level. Each makes the next one a little more expensive.
struct LevelBuildingData {
    std::int32_t levelBuildingUpgradeCount = 0;
    void Fields(auto& field) { field("levelBuildingUpgradeCount", levelBuildingUpgradeCount, countable); }
};

// What the upgrades of mines and factories cost.
class BuildingUpgradePriceInfoProvider {
public:
    BuildingUpgradePriceInfoProvider(SaveService& saves, const Map& map, const MapRules& rules,
                                     const PriceIncrementDataLayer& increments, const KwoWrapperGameConfig& config);

    // Returns an empty price for a building that isn't upgraded for coins.
    PriceAward CalculateUpgradePriceForBuilding(const Building& building) const;
    void CountUpgrade() { ++data_->levelBuildingUpgradeCount; }
    void Clear() { *data_ = {}; }  // when a level starts afresh

private:
    const Map& map_;
    const MapRules& rules_;
    const PriceIncrementDataLayer& increments_;
    const KwoWrapperGameConfig& config_;
    SaveSlot<LevelBuildingData> data_;
};

enum class UpgradePayment { Coins, Free };

// Raises buildings to their next level: mines and factories for coins, a city once it has earned enough.
class UpgradeBuildingCommand {
public:
    struct Services {
        const Map& map;
        const MapRules& rules;
        Buildings& buildings;
        const Cities& cities;
        WalletService& wallet;
        BuildingUpgradePriceInfoProvider& prices;
        Signals& signals;
        IProductItems* items;
    };
    explicit UpgradeBuildingCommand(const Services& services) : services_(services) {}

    // A mine or a factory can't rise above the level that its product's item card allows, not even for an ad.
    Refusal CheckItem(const Building& building) const;
    Refusal Check(const Building& building, UpgradePayment payment = UpgradePayment::Coins) const;
    Refusal TryUpgradeBuilding(Building& building, UpgradePayment payment = UpgradePayment::Coins);

private:
    const Services services_;
};

}  // namespace mapwright
