#pragma once
#include <string_view>

namespace mapwright {

// Ids of saved records. Never change one, or its stored data won't be found. They are listed here for the migration of
// old saves and the rules of the two maps; the owner of a new record can name it in its own folder.
namespace Constants::Database {
inline constexpr std::string_view GAME_STATE_DATA = "gameStateData";
inline constexpr std::string_view PLAY_STATE_DATA = "playStateData";
inline constexpr std::string_view WALLET_USER_DATA = "walletUserData";
inline constexpr std::string_view MAIN_LEVEL_DATA = "mainLevelData";
inline constexpr std::string_view LEVEL_SECTOR_DATA = "levelSectorData";
inline constexpr std::string_view LEVEL_UPGRADES_DATA = "levelUpgradesData";
inline constexpr std::string_view LEVEL_BUILDING_DATA = "levelBuildingData";
inline constexpr std::string_view MAP_ENEMIES_DATA = "mapEnemiesData";
inline constexpr std::string_view MAP_PORT_USER_DATA = "mapPortUserData";
inline constexpr std::string_view RAILROAD_USER_DATA = "railroadUserData";
inline constexpr std::string_view GOALS_USER_DATA = "goalsUserData";
inline constexpr std::string_view GUIDES_USER_DATA = "guidesUserData";
inline constexpr std::string_view BOOSTERS_DATA = "boostersData";
inline constexpr std::string_view INVENTORY_USER_DATA = "inventoryUserData";
inline constexpr std::string_view INVENTORY_NOTIFICATIONS_DATA = "inventoryNotificationsData";
inline constexpr std::string_view OFFLINE_DATA = "offlineData";
inline constexpr std::string_view OFFLINE_START_TIME = "offlineStartTime";
inline constexpr std::string_view OFFLINE_CLOCK = "offlineStartClock";
inline constexpr std::string_view DAILY_REWARDS_DATA = "dailyRewardsData";
inline constexpr std::string_view GAME_EVENT_USER_DATA = "gameEvent";
inline constexpr std::string_view BATTLE_PASS = "battlePass";
inline constexpr std::string_view LEADERBOARD_DATA = "leaderboardData";
inline constexpr std::string_view LEADERBOARD_MEMBERS_DATA = "leaderBoardMembersData";
inline constexpr std::string_view LOST_TREASURES_DATA = "lostTreasuresData";
inline constexpr std::string_view SECRETS_OF_THE_SEA_DATA = "secretsOfTheSea";
inline constexpr std::string_view CT_EVENT = "CT";
inline constexpr std::string_view CT_EVENT_MAP = "CTMap";
inline constexpr std::string_view CT_ADVISORS_DATA = "CTAdvisorsData";
inline constexpr std::string_view CT_LEVEL_BUILDING_DATA = "CTlevelBuildingData";
inline constexpr std::string_view CT_MAP_ENEMIES_DATA = "CTmapEnemiesData";
inline constexpr std::string_view LOST_TREASURES_RESET_ALARM_CLOCK_KEY = "lostTreasuresResetAlarmClock";
inline constexpr std::string_view USER_DATA_VERSION = "userDataVersion";
inline constexpr std::string_view EMPTY_JSON = "{}";
}  // namespace Constants::Database

// The hub village.
namespace Constants::Database::Hub {
inline constexpr std::string_view BUILDING = "hubBuilding";
inline constexpr std::string_view ADVISOR = "hubAdvisor";
inline constexpr std::string_view ADVISOR_SUMMON = "hubAdvisorSummon";
inline constexpr std::string_view MINE_GENERATOR = "hubMineGenerator";
inline constexpr std::string_view SHOP = "hubShop";
inline constexpr std::string_view OFFER_DATA = "hubOfferData";
}  // namespace Constants::Database::Hub

// Names of alarm clocks.
namespace CtConstants::Database {
inline constexpr std::string_view CT_SHOP_ALARM_CLOCK_KEY = "CTShopFreePackResetAlarmOfflineClock";
inline constexpr std::string_view FREE_PACK_ALARM_CLOCK_KEY = "CTShopFreePackRewardResetClock";
}  // namespace CtConstants::Database

}  // namespace mapwright
