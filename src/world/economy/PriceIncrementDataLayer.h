#pragma once
#include <cstdint>

namespace mapwright {

class Files;
struct KwoWrapperGameConfig;

// How prices and rewards grow with the levels that a player has completed: an exponent for each kind, and the level
// from which they grow.
struct PriceIncrementData {
    float buildingUpgradePriceIncrementForCompletedLevels = 0;
    float softUpgradePriceIncrementForCompletedLevels = 0;
    float tilePriceIncrementForCompletedLevels = 0;
    float startingTilesPriceIncrementForCompletedLevels = 0;
    float sectorPriceIncrementForCompletedLevels = 0;
    float cityPriceIncrementForCompletedLevels = 0;
    float investorMinValue = 0;
    float startLevelCoins = 0;
    float coinPackMinValue = 0;
    float goalCoinRewardForCompletedLevels = 0;
    float goalCollectCoinTaskForCompletedLevels = 0;
    float eventCollectCoinTaskForCompletedLevels = 0;
    std::int32_t levelIndexParametersStartWorking = 0;

    void Fields(auto& field) {
        field("buildingUpgradePriceIncrementForCompletedLevels", buildingUpgradePriceIncrementForCompletedLevels);
        field("softUpgradePriceIncrementForCompletedLevels", softUpgradePriceIncrementForCompletedLevels);
        field("tilePriceIncrementForCompletedLevels", tilePriceIncrementForCompletedLevels);
        field("startingTilesPriceIncrementForCompletedLevels", startingTilesPriceIncrementForCompletedLevels);
        field("sectorPriceIncrementForCompletedLevels", sectorPriceIncrementForCompletedLevels);
        field("cityPriceIncrementForCompletedLevels", cityPriceIncrementForCompletedLevels);
        field("investorMinValue", investorMinValue);
        field("startLevelCoins", startLevelCoins);
        field("coinPackMinValue", coinPackMinValue);
        field("goalCoinRewardForCompletedLevels", goalCoinRewardForCompletedLevels);
        field("goalCollectCoinTaskForCompletedLevels", goalCollectCoinTaskForCompletedLevels);
        field("eventCollectCoinTaskForCompletedLevels", eventCollectCoinTaskForCompletedLevels);
        field("levelIndexParametersStartWorking", levelIndexParametersStartWorking);
    }
    bool operator==(const PriceIncrementData&) const = default;
};

// Makes hexes of later sectors more expensive, from a certain level on.
struct SectorIndexPriceMultiplierData {
    std::int32_t isEnable = 0;
    float coeff = 0;
    std::int32_t levelStart = 0;

    void Fields(auto& field) {
        field("isEnable", isEnable);
        field("coeff", coeff);
        field("levelStart", levelStart);
    }
};

// How far a player has come, in levels.
struct LevelProgress {
    int finishedLevels = 0;                       // repeated ones included
    int completedLevelsCountAfterHubVersion = 0;  // those finished since the hub village was added to the game
};

// The factors by which prices and rewards are multiplied on this level. They stay the same until the next level begins;
// a new player's are all 1.
class PriceIncrementDataLayer {
public:
    PriceIncrementDataLayer(const KwoWrapperGameConfig& config, const Files& files, LevelProgress progress);

    float GetCityStepPriceIncrement() const { return factors_.cityPriceIncrementForCompletedLevels; }
    float GetTilePriceIncrement() const { return factors_.tilePriceIncrementForCompletedLevels; }
    float GetStartLevelCoins() const { return factors_.startLevelCoins; }
    float GetBuildingPriceIncrement() const { return factors_.buildingUpgradePriceIncrementForCompletedLevels; }
    float GetInvestorMinValue() const { return factors_.investorMinValue; }
    float GetCoinPackMinValue() const { return factors_.coinPackMinValue; }
    float GetGoalCoinReward() const { return factors_.goalCoinRewardForCompletedLevels; }
    float GetGoalCollectCoinTask() const { return factors_.goalCollectCoinTaskForCompletedLevels; }
    float GetEventCollectCoinTask() const { return factors_.eventCollectCoinTaskForCompletedLevels; }
    float GetSectorStepPriceIncrement() const { return factors_.sectorPriceIncrementForCompletedLevels; }
    float GetStartingTilesPriceIncrement() const { return factors_.startingTilesPriceIncrementForCompletedLevels; }
    float GetSoftUpgradePriceIncrement() const { return factors_.softUpgradePriceIncrementForCompletedLevels; }
    float GetSectorIndexPriceMultiplier(int sector) const {
        return sectorCoefficient_ > 0 ? sectorCoefficient_ * static_cast<float>(sector) : 1;
    }

protected:
    struct Exponent {
        float value = 0;
        int firstLevel = 0;  // from which it counts
    };
    // Returns at least 1.
    static float FactorOf(Exponent item, Exponent advisor, LevelProgress progress);
    // For a map that has its own factors.
    explicit PriceIncrementDataLayer(const PriceIncrementData& factors) : factors_(factors) {}

private:
    PriceIncrementData factors_;
    float sectorCoefficient_ = 0;  // 0: the multiplier is 1 in every sector
};

}  // namespace mapwright
