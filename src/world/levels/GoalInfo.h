#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/Record.h"
#include "services/core/resources/PriceAward.h"

namespace mapwright {

// The kinds of goals, by their names in lists and saves.
namespace GoalStrategy {
inline constexpr std::string_view LEVEL_UP_BUILDING = "LevelUpBuilding";
inline constexpr std::string_view OPEN_ALL_SECTORS = "OpenAllSectors";
inline constexpr std::string_view OPEN_BUILDING = "OpenBuilding";
inline constexpr std::string_view CONNECT_BUILDINGS = "ConnectBuildings";
inline constexpr std::string_view SEND_TO_WAREHOUSE = "SendToWarehouse";
inline constexpr std::string_view COMPLETE_N_QUESTS = "CompleteNQuests";
inline constexpr std::string_view OPEN_ALL_HEXEX_IN_SECTOR = "OpenAllHexesInSector";
inline constexpr std::string_view SEND_N_RESOURCES_TO_ROCKET = "SendNResourcesToRocket";
inline constexpr std::string_view BUY_SOFT_UPGRADE_N_TIMES = "BuySoftUpgradeNTimes";
inline constexpr std::string_view UPGRADE_INVENTORY_ITEM_TO_N_LEVEL = "UpgradeInventoryItemToNLevel";
inline constexpr std::string_view BUY_ALL_SOFT_UPGRADES = "BuyAllSoftUpgrades";
inline constexpr std::string_view UPGRADE_ALL_BUILDINGS_IN_N_SECTOR_TO_M_LEVEL = "UpgradeAllBuildingsInNSectorToMLevel";
inline constexpr std::string_view RECEIVE_CITY_INCOME = "ReceiveCityIncome";
inline constexpr std::string_view ACCUMULATE_N_COINS = "AccumulateNCoins";
inline constexpr std::string_view SELL_RESOURCE_N_TIMES_TO_CITY = "SellResourceNTimesToCity";
inline constexpr std::string_view UPGRADE_ANY_INVENTORY_ITEM_N_TIMES = "UpgradeAnyInventoryItemNTimes";
inline constexpr std::string_view OPEN_ALL_HEXES = "OpenAllHexes";
inline constexpr std::string_view COLLECT_N_MAP_COINS = "CollectNMapCoins";
inline constexpr std::string_view OPEN_N_BUILDINGS = "OpenNBuildings";
inline constexpr std::string_view UPGRADE_CITY_N_TIMES = "UpgradeCityNTimes";
inline constexpr std::string_view OPEN_N_HEXES = "OpenNHexes";
inline constexpr std::string_view MAKE_N_PURCHASE = "MakeNPurchase";
inline constexpr std::string_view SPEND_N_CRYSTALS = "SpendNCrystals";
inline constexpr std::string_view SPEND_N_STARS = "SpendNStars";
inline constexpr std::string_view EARN_N_STARS = "EarnNStars";
inline constexpr std::string_view UPGRADE_N_BUILDINGS = "UpgradeNBuildings";
inline constexpr std::string_view WATCH_REWARD_N_TIMES = "WatchRewardNTimes";
inline constexpr std::string_view OPEN_N_SECTORS = "OpenNSectors";
inline constexpr std::string_view SPEND_N_TOKENS = "SpendNRoyalMachineTokens";
inline constexpr std::string_view GOAL_WITH_STAGE = "GoalWithStage";
inline constexpr std::string_view ACTIVATE_N_BOOSTER = "ActivateNBoosters";
inline constexpr std::string_view COMPLETE_N_DAILY_QUESTS = "CompleteNDailyQuests";
inline constexpr std::string_view COMPLETE_N_LEVELS = "CompleteNLevels";
inline constexpr std::string_view EARN_N_COIN = "EarnNCoins";
inline constexpr std::string_view LOGIN_IN_GAME_N_TIMES = "LoginInGameNTimes";
inline constexpr std::string_view OPEN_N_CHESTS = "OpenNChests";
inline constexpr std::string_view EARN_N_CRYSTALS = "EarnNCrystals";
inline constexpr std::string_view UPGRADE_ANY_ADVISOR_N_TIMES = "UpgradeAnyAdvisorNTimes";
}  // namespace GoalStrategy

// One chest, or an amount of a currency.
struct GoalReward {
    bool isChest = false;
    bool isEpicChest = false;
    Amount amount = 0;
    std::string currency;  // readable id

    ResourceId ResourceGuid() const { return ReadableIds::FromReadable(currency); }
    PriceAward AsAward() const;  // for a chest, one unit of its id
    bool IsPayable() const;      // false if its currency or amount is missing or misspelt

    void Fields(RecordFields& field);
    bool operator==(const GoalReward&) const = default;
};

// The successive targets of a staged goal, each with its reward.
struct StageInfo {
    std::vector<GoalReward> rewards;
    std::vector<Amount> targetValueN, targetValueM;

    int MaxStage() const { return static_cast<int>(targetValueN.size()) - 1; }

    void Fields(RecordFields& field);
};

// What a goal asks for and what it pays.
struct GoalInfo {
    std::int32_t id = 0;
    std::string type;  // see GoalStrategy
    GoalReward reward;
    Amount targetValueN = 0;
    std::int32_t targetValueM = 0;
    bool useMBuildingImage = false;
    std::optional<StageInfo> goalCustomInfo;
    std::string buildingNType, buildingMType, resourceType, inventoryItemType;  // readable ids

    BuildingTypeId BuildingNGuid() const { return ReadableIds::FromReadable(buildingNType); }
    BuildingTypeId BuildingMGuid() const { return ReadableIds::FromReadable(buildingMType); }
    ResourceId ResourceTypeGuid() const { return ReadableIds::FromReadable(resourceType); }
    ResourceId InventoryItemGuid() const { return ReadableIds::FromReadable(inventoryItemType); }

    void Fields(RecordFields& field);
};

// Multiplies rewards in coins, and the targets of goals that count coins, including those of stages.
void AddPriceIncrement(GoalInfo& goal, float coinReward, float coinTask);

struct LevelGoalInfo {
    std::vector<GoalInfo> goalInfos;
    bool isEpicChest = false;                // whether the chest for completing all goals is epic
    std::vector<std::int32_t> goalsByTrain;  // ids of goals that can't be reached while no trains run

    void Fields(RecordFields& field);
};

// The goals of a level of the territory event. Goals with an id of `cycleStartNumber` or more repeat for ever.
struct CtLevelGoalInfo {
    std::vector<GoalInfo> goalInfos;
    std::int32_t cycleStartNumber = 0;

    void Fields(RecordFields& field);
};

struct CtLevelGoalInfoMap {
    std::map<std::string, CtLevelGoalInfo, std::less<>> goalMap;

    void Fields(RecordFields& field);
};

}  // namespace mapwright
