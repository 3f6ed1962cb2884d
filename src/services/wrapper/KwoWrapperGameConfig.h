#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace mapwright {

class Files;

// Game values that can be tuned remotely: switches (1 is on), numbers, and JSON texts that each feature reads itself.
// Read them where they are used: they can change, see ConfigManager.
struct KwoWrapperGameConfig {
    // Returns the built-in values. Each text comes from the file of the same name in Assets/Config, or is empty.
    static KwoWrapperGameConfig BuiltIn(const Files& files);
    // Returns the values that the game ships with. They are tuned as a publisher would do it: by the numbers in
    // Assets/Settings/GameConfig.json, and the documents in the folder GameConfig beside it, which replace built-in
    // ones of the same name.
    static KwoWrapperGameConfig Load(const Files& files);
    static std::optional<KwoWrapperGameConfig> TryLoad(const Files& files);  // nothing if the numbers can't be read
    static std::string ShippedDocument(const Files& files, std::string_view name);  // the document's address

    // Returns the text in the field of that name. Throws if there is none, since nobody could tune that document.
    const std::string& Document(std::string_view name) const;

    std::string captureTerritoriesConfigJson;
    std::string secretsOfTheSeaConfigJson;
    std::string battlePassConfigJson;
    std::string lostTreasuresExcavationConfigJson;
    std::string dailyRewardsConfigJson;
    std::string leaderboardJson;
    std::string jsonCommonChest;
    std::string jsonEpicChest;
    std::string offersData;
    std::string levelGoalsJson;
    std::string levelUpgradesJson;
    std::string levelSectorInfoJson;
    std::string hubConfigJson;
    std::int32_t isNewCtHexPriceFormulaEnabled = 1;
    std::int32_t areConnectionArrowsEnabled = 1;
    std::int32_t isGoalSkipEnabled = 1;
    std::string priceIncrementItemData;
    std::string priceIncrementAdvisorData;
    std::string ctPriceIncrementItemData;
    std::string ctPriceIncrementAdvisorData;
    std::string sectorIndexPriceMultiplierData;
    float portWindowHintDelay = 1.5f;              // seconds
    std::int32_t levelChainCycleStartNumber = 2;   // the level that follows the last one of the chain, counted from 1
    std::int32_t lostTreasuresPassCycleIndex = 1;  // the pass that follows the last one, counted from 0
    std::string lostTreasuresExcavationAndResetPrices;
    std::string lostTreasuresMilestoneConfig;
    std::string lostTreasuresGoalsInfo;
    std::string lostTreasuresOfferInfo;
    std::int32_t portShipCapacity = 30;
    std::int32_t railroadTrainCapacity = 30;
    std::int32_t isRailroadFeatureEnabled = 1;
    std::int32_t isBuildingOverloadFeatureEnabled = 1;
    std::int32_t buildingOverloadResourceAmount = 50;
    std::string villageRewardsJson;
    std::int32_t isEnemiesFeatureEnabled = 0;
    std::string commonChestContentInfoJson;
    std::string epicChestContentInfoJson;
    std::string buyResourceExchangeRateJson;
    std::int32_t epicChestLoopIndex = 24;         // the pack that follows the last one, counted from 0
    std::int32_t commonChestLoopIndex = 20;       // the pack that follows the last one, counted from 0
    float sectorPriceGpmCoefficient = 2;          // weight of the income in the price of a sector
    float buildingUpgradePriceIncrement = 0.02f;  // for each upgrade
    float questGpmBonusCoefficient = 0;           // weight of the income in the coins of a quest
    std::int32_t isBuildingUpgradeForAdsEnabled = 1;
    std::int32_t inventoryStartIndex = 0;        // the last level that may explain the inventory, counted from 0
    std::int32_t timeToStartInactiveInter = 60;  // seconds without a touch until an ad; 0 turns it off
    std::int32_t blockGameWithoutInternet = 0;
    std::int32_t isCameraMoveOnMainGuideEnabled = 1;
    std::int32_t musicFeatureEnabled = 1;
    std::int32_t soundFeatureEnabled = 1;
    std::int32_t mapChestSectorStartIndex = 0;  // 0 is off, 1 is on, a higher number requires that many open sectors
    std::int32_t boosterMaxCount = 5;
    std::int32_t isSkipTicketEnable = 1;
    std::string shopGroup;
    std::int32_t show_all_offers = 0;  // NOLINT(readability-identifier-naming): as the server spells it
    std::string gameEventJson;
    std::string mapChestRewards;
    std::string levelChain;
    std::string investorInfoJson;
    std::int32_t investorMaxDeltaPercent = 50;
    std::int32_t investorNextMinDeltaPercent = 0;
    std::string offlineIncomeInfoJson;
    std::int32_t offerDelaySeconds = 300;  // from the start of one offer to the next
    std::int32_t isNewGoalLogicEnabled = 1;
    std::int32_t priceEpicChest = 350;
    std::int32_t priceCommonChest = 70;
    std::int32_t chestBuyButtonDiscount = 10;  // part of the format, but unused
    std::int32_t chestRewardButtonEnabled = 1;
    float chestRewardButtonMultiplayer = 1.5f;
    std::int32_t chestCrystalRewardButtonPrice = 40;
    float timeIntervalFreeChest = 24;  // hours
    std::string questCrystalRewardSequence;
    std::int32_t isBannerEnabled = 0;
    std::int32_t goalsGuideOpenHexesStartCount = 20;  // goals show once more hexes than this are open
    std::int32_t showRateUsAfterRegion = 2;           // asks once more sectors than this have been opened
    std::int32_t totalCountOffers = 3;                // running at once
    std::int32_t countOffersInMainScreen = 3;
    float tilesStepPriceCoef = 2;
    float tilesStartPriceCoef = 2;
    std::string levelGoalsRewardSettingsJson;
    std::string maxItemCardToCrystalExchangeRate;
    std::string inventoryUpgradesInfo;
    std::string inGameInAppInfoJson;

    // Windows, lessons and ads that appear by themselves wait until the player has played this long and touched the map
    // this often since the last one, and has opened this many hexes of a new island. With 0, they appear as soon as the
    // screen is free.
    std::int32_t secondsBetweenInterruptions = 0;
    std::int32_t touchesBetweenInterruptions = 0;
    std::int32_t hexesBeforeInterruptions = 0;
    std::int32_t hoursBetweenOffers = 0;  // whose windows open by themselves
    // Interstitials come only after this many finished islands, and this many minutes of play on a new one.
    std::int32_t levelsBeforeInterstitials = 0;
    std::int32_t minutesBeforeInterstitials = 0;

    void Fields(auto& field) {
        field("captureTerritoriesConfigJson", captureTerritoriesConfigJson);
        field("secretsOfTheSeaConfigJson", secretsOfTheSeaConfigJson);
        field("battlePassConfigJson", battlePassConfigJson);
        field("lostTreasuresExcavationConfigJson", lostTreasuresExcavationConfigJson);
        field("dailyRewardsConfigJson", dailyRewardsConfigJson);
        field("leaderboardJson", leaderboardJson);
        field("jsonCommonChest", jsonCommonChest);
        field("jsonEpicChest", jsonEpicChest);
        field("offersData", offersData);
        field("levelGoalsJson", levelGoalsJson);
        field("levelUpgradesJson", levelUpgradesJson);
        field("levelSectorInfoJson", levelSectorInfoJson);
        field("hubConfigJson", hubConfigJson);
        field("isNewCtHexPriceFormulaEnabled", isNewCtHexPriceFormulaEnabled);
        field("areConnectionArrowsEnabled", areConnectionArrowsEnabled);
        field("isGoalSkipEnabled", isGoalSkipEnabled);
        field("priceIncrementItemData", priceIncrementItemData);
        field("priceIncrementAdvisorData", priceIncrementAdvisorData);
        field("ctPriceIncrementItemData", ctPriceIncrementItemData);
        field("ctPriceIncrementAdvisorData", ctPriceIncrementAdvisorData);
        field("sectorIndexPriceMultiplierData", sectorIndexPriceMultiplierData);
        field("portWindowHintDelay", portWindowHintDelay);
        field("levelChainCycleStartNumber", levelChainCycleStartNumber);
        field("lostTreasuresPassCycleIndex", lostTreasuresPassCycleIndex);
        field("lostTreasuresExcavationAndResetPrices", lostTreasuresExcavationAndResetPrices);
        field("lostTreasuresMilestoneConfig", lostTreasuresMilestoneConfig);
        field("lostTreasuresGoalsInfo", lostTreasuresGoalsInfo);
        field("lostTreasuresOfferInfo", lostTreasuresOfferInfo);
        field("portShipCapacity", portShipCapacity);
        field("railroadTrainCapacity", railroadTrainCapacity);
        field("isRailroadFeatureEnabled", isRailroadFeatureEnabled);
        field("isBuildingOverloadFeatureEnabled", isBuildingOverloadFeatureEnabled);
        field("buildingOverloadResourceAmount", buildingOverloadResourceAmount);
        field("villageRewardsJson", villageRewardsJson);
        field("isEnemiesFeatureEnabled", isEnemiesFeatureEnabled);
        field("commonChestContentInfoJson", commonChestContentInfoJson);
        field("epicChestContentInfoJson", epicChestContentInfoJson);
        field("buyResourceExchangeRateJson", buyResourceExchangeRateJson);
        field("epicChestLoopIndex", epicChestLoopIndex);
        field("commonChestLoopIndex", commonChestLoopIndex);
        field("sectorPriceGpmCoefficient", sectorPriceGpmCoefficient);
        field("buildingUpgradePriceIncrement", buildingUpgradePriceIncrement);
        field("questGpmBonusCoefficient", questGpmBonusCoefficient);
        field("isBuildingUpgradeForAdsEnabled", isBuildingUpgradeForAdsEnabled);
        field("inventoryStartIndex", inventoryStartIndex);
        field("timeToStartInactiveInter", timeToStartInactiveInter);
        field("blockGameWithoutInternet", blockGameWithoutInternet);
        field("isCameraMoveOnMainGuideEnabled", isCameraMoveOnMainGuideEnabled);
        field("musicFeatureEnabled", musicFeatureEnabled);
        field("soundFeatureEnabled", soundFeatureEnabled);
        field("mapChestSectorStartIndex", mapChestSectorStartIndex);
        field("boosterMaxCount", boosterMaxCount);
        field("isSkipTicketEnable", isSkipTicketEnable);
        field("shopGroup", shopGroup);
        field("show_all_offers", show_all_offers);
        field("gameEventJson", gameEventJson);
        field("mapChestRewards", mapChestRewards);
        field("levelChain", levelChain);
        field("investorInfoJson", investorInfoJson);
        field("investorMaxDeltaPercent", investorMaxDeltaPercent);
        field("investorNextMinDeltaPercent", investorNextMinDeltaPercent);
        field("offlineIncomeInfoJson", offlineIncomeInfoJson);
        field("offerDelaySeconds", offerDelaySeconds);
        field("isNewGoalLogicEnabled", isNewGoalLogicEnabled);
        field("priceEpicChest", priceEpicChest);
        field("priceCommonChest", priceCommonChest);
        field("chestBuyButtonDiscount", chestBuyButtonDiscount);
        field("chestRewardButtonEnabled", chestRewardButtonEnabled);
        field("chestRewardButtonMultiplayer", chestRewardButtonMultiplayer);
        field("chestCrystalRewardButtonPrice", chestCrystalRewardButtonPrice);
        field("timeIntervalFreeChest", timeIntervalFreeChest);
        field("questCrystalRewardSequence", questCrystalRewardSequence);
        field("isBannerEnabled", isBannerEnabled);
        field("goalsGuideOpenHexesStartCount", goalsGuideOpenHexesStartCount);
        field("showRateUsAfterRegion", showRateUsAfterRegion);
        field("totalCountOffers", totalCountOffers);
        field("countOffersInMainScreen", countOffersInMainScreen);
        field("tilesStepPriceCoef", tilesStepPriceCoef);
        field("tilesStartPriceCoef", tilesStartPriceCoef);
        field("levelGoalsRewardSettingsJson", levelGoalsRewardSettingsJson);
        field("maxItemCardToCrystalExchangeRate", maxItemCardToCrystalExchangeRate);
        field("inventoryUpgradesInfo", inventoryUpgradesInfo);
        field("inGameInAppInfoJson", inGameInAppInfoJson);
        field("secondsBetweenInterruptions", secondsBetweenInterruptions);
        field("touchesBetweenInterruptions", touchesBetweenInterruptions);
        field("hexesBeforeInterruptions", hexesBeforeInterruptions);
        field("hoursBetweenOffers", hoursBetweenOffers);
        field("levelsBeforeInterstitials", levelsBeforeInterstitials);
        field("minutesBeforeInterstitials", minutesBeforeInterstitials);
    }
};

}  // namespace mapwright
