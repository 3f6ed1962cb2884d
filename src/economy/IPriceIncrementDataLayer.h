#pragma once

namespace mapwright {

// How much dearer things get, and how much more they bring, the further a player has come. Each of the two maps has its
// own factors; they stay the same for the whole scene.
class IPriceIncrementDataLayer {
public:
    virtual ~IPriceIncrementDataLayer() = default;
    virtual float GetCityStepPriceIncrement() = 0;
    virtual float GetTilePriceIncrement() = 0;
    virtual float GetStartLevelCoins() = 0;
    virtual float GetBuildingPriceIncrement() = 0;
    virtual float GetInvestorMinValue() = 0;
    virtual float GetCoinPackMinValue() = 0;
    virtual float GetGoalCoinReward() = 0;
    virtual float GetGoalCollectCoinTask() = 0;
    virtual float GetEventCollectCoinTask() = 0;
    virtual float GetSectorIndexPriceMultiplier(int sector) = 0;
    virtual float GetSectorStepPriceIncrement() { return 1; }  // only the main map sells sectors
};

}  // namespace mapwright
