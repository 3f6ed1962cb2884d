#pragma once
#include <cstdint>
#include <string>

namespace mapwright {

// Game values that can be tuned from afar: switches (1 is on), numbers, and JSON texts that each feature reads itself.
// The defaults hold until a fetched configuration says otherwise, so read them where they are used.
struct KwoWrapperGameConfig {
    std::string levelSectorInfoJson;
    std::int32_t isNewCtHexPriceFormulaEnabled = 1;
    std::int32_t areConnectionArrowsEnabled = 1;
    std::string priceIncrementItemData = defaultPriceIncrements;
    std::string priceIncrementAdvisorData = defaultPriceIncrements;
    std::string sectorIndexPriceMultiplierData = R"({"isEnable":1,"coeff":1,"levelStart":3})";
    std::int32_t isRailroadFeatureEnabled = 1;
    float sectorPriceGpmCoefficient = 2;
    float buildingUpgradePriceIncrement = 0.02f;
    float questGpmBonusCoefficient = 0;
    std::string questCrystalRewardSequence = "[2,0,3,1,0,4,2,1,0,0,3,2,1,0,4]";
    std::int32_t showRateUsAfterRegion = 2;
    float tilesStepPriceCoef = 2;
    float tilesStartPriceCoef = 2;

    void Fields(auto& field) {
        field("levelSectorInfoJson", levelSectorInfoJson);
        field("isNewCtHexPriceFormulaEnabled", isNewCtHexPriceFormulaEnabled);
        field("areConnectionArrowsEnabled", areConnectionArrowsEnabled);
        field("priceIncrementItemData", priceIncrementItemData);
        field("priceIncrementAdvisorData", priceIncrementAdvisorData);
        field("sectorIndexPriceMultiplierData", sectorIndexPriceMultiplierData);
        field("isRailroadFeatureEnabled", isRailroadFeatureEnabled);
        field("sectorPriceGpmCoefficient", sectorPriceGpmCoefficient);
        field("buildingUpgradePriceIncrement", buildingUpgradePriceIncrement);
        field("questGpmBonusCoefficient", questGpmBonusCoefficient);
        field("questCrystalRewardSequence", questCrystalRewardSequence);
        field("showRateUsAfterRegion", showRateUsAfterRegion);
        field("tilesStepPriceCoef", tilesStepPriceCoef);
        field("tilesStartPriceCoef", tilesStartPriceCoef);
    }

private:
    static constexpr auto defaultPriceIncrements =
        R"({"buildingUpgradePriceIncrementForCompletedLevels":0.5,"softUpgradePriceIncrementForCompletedLevels":0.5,)"
        R"("tilePriceIncrementForCompletedLevels":0.5,"sectorPriceIncrementForCompletedLevels":0,)"
        R"("cityPriceIncrementForCompletedLevels":0.55,"investorMinValue":0.9,"startLevelCoins":0.55,)"
        R"("coinPackMinValue":0.8,"goalCoinRewardForCompletedLevels":0.5,"goalCollectCoinTaskForCompletedLevels":0.5,)"
        R"("eventCollectCoinTaskForCompletedLevels":0.5,"levelIndexParametersStartWorking":2})";
};

}  // namespace mapwright
