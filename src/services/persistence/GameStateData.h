#pragma once
#include <cstdint>
#include <string>

#include "engine/data/Limits.h"

namespace mapwright {

// Progress that belongs to no level: flags of offers and tutorials, and counters over the whole life of the game. Only
// those named `...OnLevelCount` restart with each level.
struct GameStateData {
    bool isStarterPackBought = false;
    bool canShowStarterPack = false;
    bool isShopClocksOfferAvailable = false;
    std::string previousClockOffer;  // key of the inventory item that the offline earnings offered last
    std::int32_t featureWindowIndex = 0;
    bool isRateUsShown = false;
    bool isNoAdsButtonAvailable = false;
    std::int32_t totalOpenSector = 1;
    std::int32_t totalOpenQuests = 0;
    // The flags down to isHubSummoningGuideCrystal say whether a tutorial has granted its coins or crystals.
    bool isGuideWarehouseGold = false;
    bool isGuidMainGold = false;
    bool isGuidWoodFactoryGold = false;
    bool isGuideOpenSectorGold = false;
    bool hasGuideSoftUpgradesGold = false;
    bool isGuideUpgradeGold = false;
    bool isGuideRocketGoldKey = false;
    bool isGuideRailroadGuideGold = false;
    bool isHubSummoningGuideCrystal = false;
    bool isAdsDisableOnStarted = true;
    std::int64_t gpm = 0;          // last income per minute
    std::string globalGpm = "{}";  // the running mean of the income, as the JSON text of its own record
    std::int32_t continentNumber = 1;
    std::int32_t completedLevelsCountAfterHubVersion = 0;
    std::int32_t indexCommonChest = 0;
    std::int32_t indexEpicChest = 0;
    std::int32_t openMapChestsCount = 1;
    std::int32_t openChestsCount = 0;
    std::int32_t rewardedOnLevelCount = 0;
    std::int32_t interOnLevelCount = 0;
    std::int32_t minutesInGame = 0;
    std::int32_t totalAdWatched = 0;
    std::int32_t totalPurchaseMade = 0;
    bool isNoAds = false;  // changed through GameStateDataLayer::SetNoAds, which also switches the ads

    int FinishedLevels() const { return continentNumber - 1; }

    void Fields(auto& field) {
        field("isStarterPackBought", isStarterPackBought);
        field("canShowStarterPack", canShowStarterPack);
        field("isShopClocksOfferAvailable", isShopClocksOfferAvailable);
        field("previousClockOffer", previousClockOffer);
        field("featureWindowIndex", featureWindowIndex, countable);
        field("isRateUsShown", isRateUsShown);
        field("isNoAdsButtonAvailable", isNoAdsButtonAvailable);
        field("totalOpenSector", totalOpenSector, countable);
        field("totalOpenQuests", totalOpenQuests, countable);
        field("isGuideWarehouseGold", isGuideWarehouseGold);
        field("isGuidMainGold", isGuidMainGold);
        field("isGuidWoodFactoryGold", isGuidWoodFactoryGold);
        field("isGuideOpenSectorGold", isGuideOpenSectorGold);
        field("hasGuideSoftUpgradesGold", hasGuideSoftUpgradesGold);
        field("isGuideUpgradeGold", isGuideUpgradeGold);
        field("isGuideRocketGoldKey", isGuideRocketGoldKey);
        field("isGuideRailroadGuideGold", isGuideRailroadGuideGold);
        field("isHubSummoningGuideCrystal", isHubSummoningGuideCrystal);
        field("isAdsDisableOnStarted", isAdsDisableOnStarted);
        field("gpm", gpm, notNegative);
        field("globalGpm", globalGpm);
        field("continentNumber", continentNumber, countable);
        field("completedLevelsCountAfterHubVersion", completedLevelsCountAfterHubVersion, countable);
        field("indexCommonChest", indexCommonChest, countable);
        field("indexEpicChest", indexEpicChest, countable);
        field("openMapChestsCount", openMapChestsCount, countable);
        field("openChestsCount", openChestsCount, countable);
        field("rewardedOnLevelCount", rewardedOnLevelCount, countable);
        field("interOnLevelCount", interOnLevelCount, countable);
        field("minutesInGame", minutesInGame, countable);
        field("totalAdWatched", totalAdWatched, countable);
        field("totalPurchaseMade", totalPurchaseMade, countable);
        field("isNoAds", isNoAds);
    }
};

}  // namespace mapwright
