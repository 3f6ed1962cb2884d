#pragma once
#include <cstdint>
#include <string>

namespace mapwright {

// Game values that can be tuned from afar: switches (1 is on), numbers, and JSON texts that each feature reads itself.
// The defaults hold until a fetched configuration says otherwise, so read them where they are used.
struct KwoWrapperGameConfig {
    std::string levelSectorInfoJson;
    std::int32_t levelChainCycleStartNumber = 2;  // after its last level the chain goes on with this one, from 1
    std::string levelChain = defaultLevelChain;
    std::int32_t isBannerEnabled = 0;
    std::int32_t timeToStartInactiveInter = 60;  // seconds without a touch until an ad; 0 turns it off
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
    std::int32_t musicFeatureEnabled = 1;
    std::int32_t soundFeatureEnabled = 1;
    float tilesStepPriceCoef = 2;
    float tilesStartPriceCoef = 2;

    void Fields(auto& field) {
        field("levelSectorInfoJson", levelSectorInfoJson);
        field("levelChainCycleStartNumber", levelChainCycleStartNumber);
        field("levelChain", levelChain);
        field("isBannerEnabled", isBannerEnabled);
        field("timeToStartInactiveInter", timeToStartInactiveInter);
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
        field("musicFeatureEnabled", musicFeatureEnabled);
        field("soundFeatureEnabled", soundFeatureEnabled);
        field("tilesStepPriceCoef", tilesStepPriceCoef);
        field("tilesStartPriceCoef", tilesStartPriceCoef);
    }

private:
    static constexpr auto defaultLevelChain =
        R"({"data":[{"levelName":"Level 1"},{"levelName":"Level 31"},{"levelName":"Level 30_1"},)"
        R"({"levelName":"Level 32"},{"levelName":"Level 33_1"},{"levelName":"Level 40"},)"
        R"({"levelName":"Level 61"},{"levelName":"Level 7_1"},{"levelName":"Level 4"},)"
        R"({"levelName":"Level 66"},{"levelName":"Level 79"},{"levelName":"Level 54"},)"
        R"({"levelName":"Level 12_1"},{"levelName":"Level 63"},{"levelName":"Level 80"},)"
        R"({"levelName":"Level 41"},{"levelName":"Level 72"},{"levelName":"Level 9"},)"
        R"({"levelName":"Level 67"},{"levelName":"Level 47"},{"levelName":"Level 24"},)"
        R"({"levelName":"Level 60"},{"levelName":"Level 17"},{"levelName":"Level 69"},)"
        R"({"levelName":"Level 77"},{"levelName":"Level 34"},{"levelName":"Level 25"},)"
        R"({"levelName":"Level 8"},{"levelName":"Level 23"},{"levelName":"Level 65"},)"
        R"({"levelName":"Level 58"},{"levelName":"Level 52"},{"levelName":"Level 46_1"},)"
        R"({"levelName":"Level 56"},{"levelName":"Level 35"},{"levelName":"Level 13"},)"
        R"({"levelName":"Level 36"},{"levelName":"Level 62"},{"levelName":"Level 51"},)"
        R"({"levelName":"Level 71"},{"levelName":"Level 49"},{"levelName":"Level 57"},)"
        R"({"levelName":"Level 11"},{"levelName":"Level 38"},{"levelName":"Level 16"},)"
        R"({"levelName":"Level 37"},{"levelName":"Level 68"},{"levelName":"Level 48"},)"
        R"({"levelName":"Level 76"},{"levelName":"Level 39"},{"levelName":"Level 14"},)"
        R"({"levelName":"Level 26"},{"levelName":"Level 10"},{"levelName":"Level 55"},)"
        R"({"levelName":"Level 5"},{"levelName":"Level 27"},{"levelName":"Level 74"},)"
        R"({"levelName":"Level 28"},{"levelName":"Level 2"},{"levelName":"Level 78"},)"
        R"({"levelName":"Level 18"},{"levelName":"Level 29"},{"levelName":"Level 6"},{"levelName":"Level 3"},)"
        R"({"levelName":"Level 81"},{"levelName":"Level 19"},{"levelName":"Level 15"},)"
        R"({"levelName":"Level 20"},{"levelName":"Level 64"},{"levelName":"Level 53"},)"
        R"({"levelName":"Level 75"},{"levelName":"Level 21"},{"levelName":"Level 70"},)"
        R"({"levelName":"Level 22"},{"levelName":"Level 50"},{"levelName":"Level 59"},)"
        R"({"levelName":"Level 42"},{"levelName":"Level 43"},{"levelName":"Level 44"},)"
        R"({"levelName":"Level 73"},{"levelName":"Level 45"}]})";
    static constexpr auto defaultPriceIncrements =
        R"({"buildingUpgradePriceIncrementForCompletedLevels":0.5,"softUpgradePriceIncrementForCompletedLevels":0.5,)"
        R"("tilePriceIncrementForCompletedLevels":0.5,"sectorPriceIncrementForCompletedLevels":0,)"
        R"("cityPriceIncrementForCompletedLevels":0.55,"investorMinValue":0.9,"startLevelCoins":0.55,)"
        R"("coinPackMinValue":0.8,"goalCoinRewardForCompletedLevels":0.5,"goalCollectCoinTaskForCompletedLevels":0.5,)"
        R"("eventCollectCoinTaskForCompletedLevels":0.5,"levelIndexParametersStartWorking":2})";
};

}  // namespace mapwright
