#include "services/wrapper/KwoWrapperGameConfig.h"

namespace mapwright::GameConfigDocuments {

const std::string_view priceIncrementItemData = R"({
    "buildingUpgradePriceIncrementForCompletedLevels": 0.5,
    "softUpgradePriceIncrementForCompletedLevels": 0.5,
    "tilePriceIncrementForCompletedLevels": 0.5,
    "sectorPriceIncrementForCompletedLevels": 0,
    "cityPriceIncrementForCompletedLevels": 0.55,
    "investorMinValue": 0.9,
    "startLevelCoins": 0.55,
    "coinPackMinValue": 0.8,
    "goalCoinRewardForCompletedLevels": 0.5,
    "goalCollectCoinTaskForCompletedLevels": 0.5,
    "eventCollectCoinTaskForCompletedLevels": 0.5,
    "levelIndexParametersStartWorking": 2
})";

const std::string_view ctPriceIncrementItemData = R"({
    "ctBuildingUpgradePriceIncrementForCompletedLevels": 0.9,
    "ctTilePriceIncrementForCompletedLevels": 0.9,
    "ctCityPriceIncrementForCompletedLevels": 0.9,
    "ctInvestorMinValue": 0.9,
    "ctStartLevelCoins": 1.3,
    "ctBattlePassStageProgress": 1.3,
    "ctRoyalMachineMinValue": 0.9,
    "ctGoalCoinRewardForCompletedLevels": 0.9,
    "ctGoalCollectCoinTaskForCompletedLevels": 0.9,
    "ctEventCollectCoinTaskForCompletedLevels": 0.9,
    "levelIndexParametersStartWorking": 2
})";

const std::string_view sectorIndexPriceMultiplierData = R"({"isEnable": 1, "coeff": 1, "levelStart": 3})";

const std::string_view lostTreasuresExcavationAndResetPrices = R"({
    "excavationOpenPrices": [1, 2, 3, 4, 6, 8, 12, 15, 20, 25],
    "excavationResetPrices": [15, 14, 13, 10, 6, 5, 4, 3, 2, 0]
})";

const std::string_view lostTreasuresMilestoneConfig = R"({
    "milestones": [
        {
            "chest": {
                "loot": [
                    {"id": "currency_pickaxe", "amount": 5},
                    {"id": "currency_crystals", "amount": 25},
                    {"id": "item_random_uncommon", "amount": 10}
                ]
            },
            "pickaxeCount": 20
        },
        {
            "chest": {
                "loot": [
                    {"id": "currency_pickaxe", "amount": 10},
                    {"id": "currency_crystals", "amount": 50},
                    {"id": "item_random_rare", "amount": 10}
                ]
            },
            "pickaxeCount": 80
        },
        {
            "chest": {
                "loot": [
                    {"id": "currency_pickaxe", "amount": 20},
                    {"id": "currency_crystals", "amount": 200},
                    {"id": "item_random_epic", "amount": 10}
                ]
            },
            "pickaxeCount": 160
        },
        {
            "chest": {
                "loot": [{"id": "currency_crystals", "amount": 2000}, {"id": "item_random_legendary", "amount": 4}]
            },
            "pickaxeCount": 400
        }
    ]
})";

const std::string_view lostTreasuresGoalsInfo = R"({
    "goalInfos": [
        {
            "id": 1,
            "type": "MakeNPurchase",
            "goalCustomInfo": {"rewards": [{"amount": 10, "currency": "currency_pickaxe"}], "targetValueN": [1]}
        },
        {
            "id": 2,
            "type": "WatchRewardNTimes",
            "goalCustomInfo": {
                "rewards": [{"amount": 4, "currency": "currency_pickaxe"}, {"amount": 4, "currency": "currency_pickaxe"}],
                "targetValueN": [1, 2]
            }
        },
        {
            "id": 3,
            "type": "ReceiveCityIncome",
            "goalCustomInfo": {
                "rewards": [
                    {"amount": 1, "currency": "currency_pickaxe"},
                    {"amount": 2, "currency": "currency_pickaxe"},
                    {"amount": 3, "currency": "currency_pickaxe"}
                ],
                "targetValueN": [25000, 250000, 1000000]
            }
        },
        {
            "id": 4,
            "type": "UpgradeNBuildings",
            "goalCustomInfo": {
                "rewards": [{"amount": 1, "currency": "currency_pickaxe"}, {"amount": 2, "currency": "currency_pickaxe"}],
                "targetValueN": [10, 25]
            }
        },
        {
            "id": 5,
            "type": "EarnNStars",
            "goalCustomInfo": {
                "rewards": [{"amount": 1, "currency": "currency_pickaxe"}, {"amount": 1, "currency": "currency_pickaxe"}],
                "targetValueN": [50, 250]
            }
        },
        {
            "id": 6,
            "type": "OpenNHexes",
            "goalCustomInfo": {
                "rewards": [
                    {"amount": 1, "currency": "currency_pickaxe"},
                    {"amount": 1, "currency": "currency_pickaxe"},
                    {"amount": 3, "currency": "currency_pickaxe"}
                ],
                "targetValueN": [25, 50, 100]
            }
        },
        {
            "id": 7,
            "type": "SpendNCrystals",
            "goalCustomInfo": {"rewards": [{"amount": 2, "currency": "currency_pickaxe"}], "targetValueN": [50]}
        },
        {
            "id": 8,
            "type": "CollectNMapCoins",
            "goalCustomInfo": {
                "rewards": [{"amount": 1, "currency": "currency_pickaxe"}, {"amount": 1, "currency": "currency_pickaxe"}],
                "targetValueN": [10, 20]
            }
        }
    ]
})";

const std::string_view lostTreasuresOfferInfo = R"({
    "offers": [
        {
            "offerInfo": {
                "productOfferId": "lost_treasures_offer_daily",
                "offerId": "lost_treasures_offer_daily",
                "isEnabled": true,
                "saleMultiplierCoef": 3,
                "profitPercent": 40,
                "offerBuyType": 1
            },
            "offerRewards": [
                {
                    "isReward": false,
                    "resources": [
                        {"resourcesId": "a932ea12ddf5e485aadc5ba2b846f2e5", "count": 1, "extraCount": 0},
                        {"resourcesId": "73f98922e77293945a4e8304f67a532f", "count": 20, "extraCount": 0}
                    ]
                },
                {
                    "isReward": true,
                    "resources": [
                        {"resourcesId": "a932ea12ddf5e485aadc5ba2b846f2e5", "count": 2, "extraCount": 0},
                        {"resourcesId": "73f98922e77293945a4e8304f67a532f", "count": 20, "extraCount": 0}
                    ]
                },
                {
                    "isReward": true,
                    "resources": [
                        {"resourcesId": "a932ea12ddf5e485aadc5ba2b846f2e5", "count": 2, "extraCount": 0},
                        {"resourcesId": "73f98922e77293945a4e8304f67a532f", "count": 20, "extraCount": 0}
                    ]
                }
            ]
        },
        {
            "offerInfo": {
                "productOfferId": "mapwright_offer_lt_start",
                "offerId": "mapwright_offer_lt_start",
                "isEnabled": true,
                "saleMultiplierCoef": 2,
                "profitPercent": 350,
                "offerBuyType": 2
            },
            "offerRewards": [
                {
                    "isReward": false,
                    "resources": [
                        {"resourcesId": "a932ea12ddf5e485aadc5ba2b846f2e5", "count": 50, "extraCount": 0},
                        {"resourcesId": "73f98922e77293945a4e8304f67a532f", "count": 100, "extraCount": 0},
                        {"resourcesId": "04f06a15e4c6d4979b5ee02b1c0a8480", "count": 100, "extraCount": 0}
                    ]
                },
                {
                    "isReward": false,
                    "resources": [
                        {"resourcesId": "a932ea12ddf5e485aadc5ba2b846f2e5", "count": 50, "extraCount": 0},
                        {"resourcesId": "73f98922e77293945a4e8304f67a532f", "count": 100, "extraCount": 0},
                        {"resourcesId": "04f06a15e4c6d4979b5ee02b1c0a8480", "count": 100, "extraCount": 0}
                    ]
                },
                {
                    "isReward": false,
                    "resources": [
                        {"resourcesId": "a932ea12ddf5e485aadc5ba2b846f2e5", "count": 50, "extraCount": 0},
                        {"resourcesId": "73f98922e77293945a4e8304f67a532f", "count": 100, "extraCount": 0},
                        {"resourcesId": "04f06a15e4c6d4979b5ee02b1c0a8480", "count": 100, "extraCount": 0}
                    ]
                }
            ]
        },
        {
            "offerInfo": {
                "productOfferId": "mapwright_offer_lt_uncommon",
                "offerId": "mapwright_offer_lt_uncommon",
                "isEnabled": true,
                "saleMultiplierCoef": 3,
                "profitPercent": 325,
                "offerBuyType": 2
            },
            "offerRewards": [
                {
                    "isReward": false,
                    "resources": [
                        {"resourcesId": "a932ea12ddf5e485aadc5ba2b846f2e5", "count": 90, "extraCount": 0},
                        {"resourcesId": "73f98922e77293945a4e8304f67a532f", "count": 250, "extraCount": 0},
                        {"resourcesId": "04f06a15e4c6d4979b5ee02b1c0a8480", "count": 300, "extraCount": 0}
                    ]
                },
                {
                    "isReward": false,
                    "resources": [
                        {"resourcesId": "a932ea12ddf5e485aadc5ba2b846f2e5", "count": 90, "extraCount": 0},
                        {"resourcesId": "73f98922e77293945a4e8304f67a532f", "count": 250, "extraCount": 0},
                        {"resourcesId": "04f06a15e4c6d4979b5ee02b1c0a8480", "count": 300, "extraCount": 0}
                    ]
                }
            ]
        },
        {
            "offerInfo": {
                "productOfferId": "mapwright_offer_lt_rare",
                "offerId": "mapwright_offer_lt_rare",
                "isEnabled": true,
                "saleMultiplierCoef": 3,
                "profitPercent": 300,
                "offerBuyType": 2
            },
            "offerRewards": [
                {
                    "isReward": false,
                    "resources": [
                        {"resourcesId": "a932ea12ddf5e485aadc5ba2b846f2e5", "count": 170, "extraCount": 0},
                        {"resourcesId": "73f98922e77293945a4e8304f67a532f", "count": 500, "extraCount": 0},
                        {"resourcesId": "04f06a15e4c6d4979b5ee02b1c0a8480", "count": 600, "extraCount": 0}
                    ]
                }
            ]
        },
        {
            "offerInfo": {
                "productOfferId": "mapwright_offer_lt_epic",
                "offerId": "mapwright_offer_lt_epic",
                "isEnabled": true,
                "saleMultiplierCoef": 2,
                "profitPercent": 275,
                "offerBuyType": 2
            },
            "offerRewards": [
                {
                    "isReward": false,
                    "resources": [
                        {"resourcesId": "a932ea12ddf5e485aadc5ba2b846f2e5", "count": 340, "extraCount": 0},
                        {"resourcesId": "73f98922e77293945a4e8304f67a532f", "count": 1000, "extraCount": 0},
                        {"resourcesId": "04f06a15e4c6d4979b5ee02b1c0a8480", "count": 1500, "extraCount": 0}
                    ]
                }
            ]
        },
        {
            "offerInfo": {
                "productOfferId": "mapwright_offer_lt_legendary",
                "offerId": "mapwright_offer_lt_legendary",
                "isEnabled": true,
                "saleMultiplierCoef": 2,
                "profitPercent": 250,
                "offerBuyType": 2
            },
            "offerRewards": [
                {
                    "isReward": false,
                    "resources": [
                        {"resourcesId": "a932ea12ddf5e485aadc5ba2b846f2e5", "count": 550, "extraCount": 0},
                        {"resourcesId": "73f98922e77293945a4e8304f67a532f", "count": 2000, "extraCount": 0},
                        {"resourcesId": "04f06a15e4c6d4979b5ee02b1c0a8480", "count": 4000, "extraCount": 0}
                    ]
                }
            ]
        }
    ]
})";

const std::string_view villageRewardsJson = R"({
    "defenderToStarCoefficient": 20,
    "maxBonusDefenderCount": 4,
    "enemyHp": 3,
    "buildingRepairPrice": 150,
    "gpmIncrementCoefficient": 0.5,
    "buildingDestructionStagesPoints": [12, 24, 36],
    "baseGoldReward": 100,
    "defenderForLevelAmount": [1, 0, 0, 0, 1, 0, 0, 1, 0, 0],
    "rewards": [
        {"id": 1, "isRepeated": "TRUE", "type": "enemy", "value": 2},
        {"id": 2, "isRepeated": "TRUE", "type": "defender", "value": 1},
        {"id": 3, "isRepeated": "TRUE", "type": "freeGold", "value": 1},
        {"id": 4, "isRepeated": "TRUE", "type": "softUpgrade", "value": 1},
        {"id": 5, "isRepeated": "TRUE", "type": "enemy", "value": 3},
        {"id": 6, "isRepeated": "TRUE", "type": "enemy", "value": 5}
    ]
})";

const std::string_view commonChestContentInfoJson =
    R"({"cardContent": {"epic": "0-15", "rare": "0-50", "common": "1-100", "legendary": 0}, "starContent": "100-240"})";

const std::string_view epicChestContentInfoJson = R"({
    "cardContent": {"epic": "0-20", "rare": "10-100", "common": "25-200", "legendary": "0-1"},
    "starContent": "500-920"
})";

const std::string_view buyResourceExchangeRateJson =
    R"({"starToCrystal": 0.38, "cardToCrystal": {"common": 5, "uncommon": 5, "rare": 25, "epic": 75}})";

const std::string_view shopGroup = R"({"VisibleItems": ["Clocks", "Chest", "SkipTicket", "Coins", "Crystals"]})";

const std::string_view gameEventJson = R"({
    "settings": {
        "BP": {"delay": 86400, "duration": 604800, "startSector": 5},
        "CT": {"delay": 259200, "duration": 259200, "startSector": 5, "beforeEventId": "Leaderboard"},
        "Leaderboard": {"delay": 259200, "duration": 259200, "startSector": 4, "beforeEventId": "CT"},
        "LostTreasures": {"delay": 259200, "duration": 259200, "startSector": 8, "beforeEventId": "SecretsOfTheSea"},
        "SecretsOfTheSea": {"delay": 259200, "duration": 259200, "startSector": 7, "beforeEventId": "LostTreasures"}
    }
})";

const std::string_view mapChestRewards = R"({
    "instantiationInterval": 60,
    "countAvailableHexToStart": 8,
    "maxCount": 5,
    "rewards": [
        {"ChestType": "free", "CoinsMultiplier": 0.15, "CrystalsCount": "0"},
        {"ChestType": "free", "CoinsMultiplier": 0, "CrystalsCount": "1"},
        {"ChestType": "reward", "CoinsMultiplier": 1.5, "CrystalsCount": "0"},
        {"ChestType": "free", "CoinsMultiplier": 0.15, "CrystalsCount": "0"},
        {"ChestType": "free", "CoinsMultiplier": 0.15, "CrystalsCount": "0"},
        {"ChestType": "reward", "CoinsMultiplier": 0, "CrystalsCount": "10"},
        {"ChestType": "free", "CoinsMultiplier": 0.15, "CrystalsCount": "0"},
        {"ChestType": "free", "CoinsMultiplier": 0, "CrystalsCount": "2"},
        {"ChestType": "reward", "CoinsMultiplier": 1.5, "CrystalsCount": "0"},
        {"ChestType": "offer", "CoinsMultiplier": 0, "CrystalsCount": "0"}
    ]
})";

const std::string_view levelChain = R"({
    "data": [
        {"levelName": "Level 1"}, {"levelName": "Level 31"}, {"levelName": "Level 30_1"},
        {"levelName": "Level 32"}, {"levelName": "Level 33_1"}, {"levelName": "Level 40"},
        {"levelName": "Level 61"}, {"levelName": "Level 7_1"}, {"levelName": "Level 4"},
        {"levelName": "Level 66"}, {"levelName": "Level 79"}, {"levelName": "Level 54"},
        {"levelName": "Level 12_1"}, {"levelName": "Level 63"}, {"levelName": "Level 80"},
        {"levelName": "Level 41"}, {"levelName": "Level 72"}, {"levelName": "Level 9"},
        {"levelName": "Level 67"}, {"levelName": "Level 47"}, {"levelName": "Level 24"},
        {"levelName": "Level 60"}, {"levelName": "Level 17"}, {"levelName": "Level 69"},
        {"levelName": "Level 77"}, {"levelName": "Level 34"}, {"levelName": "Level 25"},
        {"levelName": "Level 8"}, {"levelName": "Level 23"}, {"levelName": "Level 65"},
        {"levelName": "Level 58"}, {"levelName": "Level 52"}, {"levelName": "Level 46_1"},
        {"levelName": "Level 56"}, {"levelName": "Level 35"}, {"levelName": "Level 13"},
        {"levelName": "Level 36"}, {"levelName": "Level 62"}, {"levelName": "Level 51"},
        {"levelName": "Level 71"}, {"levelName": "Level 49"}, {"levelName": "Level 57"},
        {"levelName": "Level 11"}, {"levelName": "Level 38"}, {"levelName": "Level 16"},
        {"levelName": "Level 37"}, {"levelName": "Level 68"}, {"levelName": "Level 48"},
        {"levelName": "Level 76"}, {"levelName": "Level 39"}, {"levelName": "Level 14"},
        {"levelName": "Level 26"}, {"levelName": "Level 10"}, {"levelName": "Level 55"},
        {"levelName": "Level 5"}, {"levelName": "Level 27"}, {"levelName": "Level 74"},
        {"levelName": "Level 28"}, {"levelName": "Level 2"}, {"levelName": "Level 78"},
        {"levelName": "Level 18"}, {"levelName": "Level 29"}, {"levelName": "Level 6"},
        {"levelName": "Level 3"}, {"levelName": "Level 81"}, {"levelName": "Level 19"},
        {"levelName": "Level 15"}, {"levelName": "Level 20"}, {"levelName": "Level 64"},
        {"levelName": "Level 53"}, {"levelName": "Level 75"}, {"levelName": "Level 21"},
        {"levelName": "Level 70"}, {"levelName": "Level 22"}, {"levelName": "Level 50"},
        {"levelName": "Level 59"}, {"levelName": "Level 42"}, {"levelName": "Level 43"},
        {"levelName": "Level 44"}, {"levelName": "Level 73"}, {"levelName": "Level 45"}
    ]
})";

const std::string_view investorInfoJson = R"({
    "isInvestorDeactivatedOnClick": "false",
    "crystalDropChance": 0,
    "minCrystalAmount": 3,
    "maxCrystalAmount": 4,
    "investorInterval": 30,
    "investorLifetime": 30,
    "minCoinAmount": 100,
    "rewardInfo": [
        {"rewardType": "currency_coins", "value": 1.75, "isForAds": "true", "crystalPrice": 0},
        {"rewardType": "currency_coins", "value": 1.75, "isForAds": "true", "crystalPrice": 0},
        {"rewardType": "currency_crystals", "value": 9, "isForAds": "true", "crystalPrice": 0},
        {"rewardType": "currency_coins", "value": 1.75, "isForAds": "false", "crystalPrice": 25},
        {"rewardType": "currency_coins", "value": 1.75, "isForAds": "true", "crystalPrice": 0},
        {"rewardType": "currency_stars", "value": 80, "isForAds": "true", "crystalPrice": 0},
        {"rewardType": "currency_coins", "value": 1.75, "isForAds": "true", "crystalPrice": 0},
        {"rewardType": "currency_coins", "value": 1.75, "isForAds": "true", "crystalPrice": 0},
        {"rewardType": "currency_coins", "value": 1.75, "isForAds": "true", "crystalPrice": 0}
    ]
})";

const std::string_view offlineIncomeInfoJson = R"({
    "offlineEarningPercentFromGpm": 3,
    "offlineRewardMultiplier": 2,
    "maxOfflineTimeSeconds": 7200,
    "minOfflineTimeSeconds": 120,
    "offlineStarsMultiplier": 0.01,
    "minGpmValue": "500"
})";

const std::string_view questCrystalRewardSequence = R"([2, 0, 3, 1, 0, 4, 2, 1, 0, 0, 3, 2, 1, 0, 4])";

const std::string_view levelGoalsRewardSettingsJson =
    R"({"maxCoinAmount": 100000, "maxCrystalAmount": 10, "maxStarAmount": 50})";

const std::string_view maxItemCardToCrystalExchangeRate =
    R"({"epic": 25, "rare": 1, "common": 0.1, "uncommon": 0.1, "legendary": 500})";

const std::string_view inGameInAppInfoJson = R"({
    "inGameInAppInfos": [
        {
            "productId": "mapwright_coin_pack1",
            "offlinePriceString": {"amount": 50, "currency": "currency_crystals"}
        },
        {
            "productId": "mapwright_coin_pack2",
            "offlinePriceString": {"amount": 150, "currency": "currency_crystals"}
        },
        {
            "productId": "mapwright_coin_pack3",
            "offlinePriceString": {"amount": 300, "currency": "currency_crystals"}
        },
        {
            "productId": "mapwright_ct_roulette_token_pack1",
            "offlinePriceString": {"amount": 30, "currency": "currency_crystals"}
        },
        {
            "productId": "mapwright_ct_roulette_token_pack2",
            "offlinePriceString": {"amount": 150, "currency": "currency_crystals"}
        },
        {
            "productId": "mapwright_ct_roulette_token_free_pack",
            "offlinePriceString": {"amount": 0, "currency": "currency_crystals"}
        }
    ]
})";

}  // namespace mapwright::GameConfigDocuments
