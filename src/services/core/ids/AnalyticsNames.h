#pragma once
#include <string_view>

namespace mapwright {

// The event that carries a dump of the whole save store.
namespace Constants::Analytics {
inline constexpr std::string_view BD = "db_state";
}  // namespace Constants::Analytics

// Why a currency was taken.
namespace Constants::Analytics::Withdraw {
inline constexpr std::string_view SOFT_UPGRADES = "buy_upgrades";
inline constexpr std::string_view MAP_UPGRADE_BUILDING = "map_upgrade_building";
inline constexpr std::string_view BUY_TILE = "buy_tile";
inline constexpr std::string_view NEW_REGION = "buy_new_region";
inline constexpr std::string_view FINISH_LEVEL = "continent_complete";
inline constexpr std::string_view COMMON_CHEST_OPEN = "common_chest_open";
inline constexpr std::string_view EPIC_CHEST_OPEN = "epic_chest_open";
inline constexpr std::string_view INVESTOR_CLAIM = "investor_claim";
inline constexpr std::string_view ITEM_UPGRADE = "item_upgrade";
inline constexpr std::string_view GOAL_SKIP = "goal_skip";
}  // namespace Constants::Analytics::Withdraw

// Why a currency was given.
namespace Constants::Analytics::Income {
inline constexpr std::string_view START_LEVEL = "continent_start";
inline constexpr std::string_view CITY = "city";
inline constexpr std::string_view MAP_COIN = "map_coin";
inline constexpr std::string_view MAP_CHEST = "map_chest";
inline constexpr std::string_view GOAL_COMPLETE = "goal_complete";
inline constexpr std::string_view TUTORIAL = "tutorial";
inline constexpr std::string_view DEBUG = "debug";
inline constexpr std::string_view INVESTOR = "investor";
inline constexpr std::string_view QUEST = "quest";
inline constexpr std::string_view OFFLINE = "offline";
inline constexpr std::string_view INTERSTITIAL_AD = "interstitialAdCoins";
inline constexpr std::string_view REWARDED_AD = "rewardedAdCoins";
inline constexpr std::string_view OFFER = "offer";
inline constexpr std::string_view BATTLE_PASS = "battle_pass";
inline constexpr std::string_view LEADERBOARD = "leaderboard";
inline constexpr std::string_view MAIN_BUTTON = "main_button";
}  // namespace Constants::Analytics::Income

// What a purchase or a chest was paid with.
namespace Constants::Analytics::PriceType {
inline constexpr std::string_view FREE = "free";
inline constexpr std::string_view CRYSTAL = "gems";
inline constexpr std::string_view MONEY = "gold";
inline constexpr std::string_view REWARDED = "rewarded";
inline constexpr std::string_view GOAL = "goal";
}  // namespace Constants::Analytics::PriceType

// From where the shop, an offer or a purchase was opened.
namespace Constants::Analytics::WindowsName {
inline constexpr std::string_view MAIN_WINDOW = "MainWindow";
inline constexpr std::string_view MAP_CHEST_POPUP = "MapChestPopup";
inline constexpr std::string_view BUILDING_POPUP = "BuildingPopup";
inline constexpr std::string_view BUY_RESOURCES_POPUP = "buy_resources_popup";
inline constexpr std::string_view ROYAL_MACHINE_WINDOW = "RoyalMachineWindow";
inline constexpr std::string_view SOFT_UPGRADES_WINDOW = "SoftUpgradesWindow";
}  // namespace Constants::Analytics::WindowsName

// What happens to a timed event.
namespace Constants::Analytics::Event {
inline constexpr std::string_view EVENT_IS_AVAILABLE = "event_is_available";
inline constexpr std::string_view EVENT_SCREEN_OPEN = "event_screen_open";
inline constexpr std::string_view EVENT_STARTED = "event_started";
inline constexpr std::string_view EVENT_MILESTONE = "event_milestone";
inline constexpr std::string_view EVENT_RESULT = "event_result";
}  // namespace Constants::Analytics::Event

namespace Constants::Analytics::LostTreasures {
inline constexpr std::string_view COMPLETE = "complete";
inline constexpr std::string_view FULL_COMPLETE = "full_complete";
inline constexpr std::string_view RESET = "reset";
inline constexpr std::string_view COMPLETE_AND_RESET = "complete_and_reset";
inline constexpr std::string_view STONE = "stone";
}  // namespace Constants::Analytics::LostTreasures

namespace Constants::Analytics::DailyRewards {
inline constexpr std::string_view DAILY_REWARD = "feature_daily_weekly";
inline constexpr std::string_view DAILY = "daily";
inline constexpr std::string_view DAILY_MISSIONS = "Daily_Missions_";
inline constexpr std::string_view WEEKLY = "weekly";
inline constexpr std::string_view WEEKLY_MISSIONS = "Weekly_Missions_";
}  // namespace Constants::Analytics::DailyRewards

namespace Constants::Analytics::Hub {
inline constexpr std::string_view HAMMER_INCOME = "hammer_income";
inline constexpr std::string_view POTION_INCOME = "elixir_income";
inline constexpr std::string_view SUMMONING_CRYSTAL_INCOME = "summon_crystal_income";
inline constexpr std::string_view ADVISOR_INCOME = "advisor_card_income";
inline constexpr std::string_view HAMMER_OUTCOME = "hammer_outcome";
inline constexpr std::string_view POTION_OUTCOME = "elixir_outcome";
inline constexpr std::string_view SUMMONING_CRYSTAL_OUTCOME = "summon_crystal_outcome";
inline constexpr std::string_view ADVISOR_OUTCOME = "advisor_card_outcome";
inline constexpr std::string_view ADVISOR_UPGRADE_OUTCOME = "feature_hub_advisor_upgrade";
inline constexpr std::string_view ADVISOR_UPGRADE = "advisor_upgrade";
inline constexpr std::string_view BUILDING_UPGRADE = "hub_building_upgrade";
inline constexpr std::string_view MARKET_PURCHASE = "hub_market_purchase";
inline constexpr std::string_view BUILDING_UPGRADE_SKIP = "feature_hub_building_upgrade_skip";
inline constexpr std::string_view HUB_CRYSTAL_CURRENCY_BAR = "hub_crystal_currency_bar";
}  // namespace Constants::Analytics::Hub

namespace Constants::Analytics::Hub::Placements {
inline constexpr std::string_view CRYSTAL_MINE = "feature_hub_crystal_mine";
inline constexpr std::string_view ELIXIR_MINE = "feature_hub_elixir_mine";
inline constexpr std::string_view ADVISOR_SUMMON = "feature_hub_advisor_summon";
inline constexpr std::string_view MARKET = "feature_hub_market";
inline constexpr std::string_view ADVISOR_OFFER_WINDOW = "feature_hub_advisor_offer_window";
inline constexpr std::string_view BUILDING_UPGRADE = "feature_hub_building_upgrade";
inline constexpr std::string_view BUILDING_UPGRADE_SKIP = "ad_rewarded_feature_hub_building_upgrade_skip";
}  // namespace Constants::Analytics::Hub::Placements

// Placements of the timed events and what is put around them.
namespace Constants::Analytics::Events {
inline constexpr std::string_view LEADERBOARD = "feature_leaderboard";
inline constexpr std::string_view BATTLE_PASS = "feature_battle_pass";
inline constexpr std::string_view LOST_TREASURE = "feature_lost_treasure";
inline constexpr std::string_view SECRETS_OF_THE_SEA = "feature_secrets_of_the_sea";
inline constexpr std::string_view REWARDS_POSTFIX = "_rewards";
inline constexpr std::string_view CHEST_PREFIX = "chest_";
inline constexpr std::string_view CHEST_SHOP = "chest_shop";
inline constexpr std::string_view CHEST_GOALS = "chest_feature_goals";

// Whether a placement belongs to a timed event.
bool IsEventPlacement(std::string_view placement);
}  // namespace Constants::Analytics::Events

// Names the reason of every ad. A skip ticket spent in its place is withdrawn under the same name.
namespace Constants::AdsPlacements {
inline constexpr std::string_view REGION_OPEN_INTERSTITIAL = "ad_interstitial_region_open";
inline constexpr std::string_view TILE_OPEN_INTERSTITIAL = "ad_interstitial_tile_open";
inline constexpr std::string_view HOUSE_UPGRADE_INTERSTITIAL = "ad_interstitial_house_upgrade";
inline constexpr std::string_view INACTIVE_INTERSTITIAL = "ad_interstitial_inaction";
inline constexpr std::string_view GOAL_CHEST_INTERSTITIAL = "ad_interstitial_goal_chest";
inline constexpr std::string_view INVESTOR_REWARDED = "ad_rewarded_investor";
inline constexpr std::string_view DOUBLE_QUEST_REWARDED = "ad_rewarded_x2_quest";
inline constexpr std::string_view DOUBLE_BOOSTER_REWARDED = "ad_rewarded_x2_booster";
inline constexpr std::string_view DOUBLE_EXTRA_BOOSTER_REWARDED = "ad_rewarded_x2_income";
inline constexpr std::string_view BUILDING_UPGRADE_REWARDED = "ad_rewarded_building_upgrade";
inline constexpr std::string_view OFFLINE_REWARDED = "ad_rewarded_offline_reward";
inline constexpr std::string_view CHEST_OPEN_REWARDED = "ad_rewarded_open_rare_chest";
inline constexpr std::string_view CHEST_MAP_REWARDED = "ad_rewarded_map_chest";
inline constexpr std::string_view LT_SHOP_REWARDED = "ad_rewarded_lt_shop";
inline constexpr std::string_view GOAL_SKIP_REWARDED = "ad_rewarded_goal_skip";
inline constexpr std::string_view REWARD_WINDOW_X2 = "ad_rewarded_x2_chest";
inline constexpr std::string_view CT_SHOP_TOKENS = "ad_rewarded_tokens";
}  // namespace Constants::AdsPlacements

namespace CtConstants::BattlePass {
inline constexpr std::string_view BATTLE_PASS_NAME = "battle_pass";
}  // namespace CtConstants::BattlePass

// Placements and names that the territory-capture event reports.
namespace CtConstants::AnalyticsPlacements {
inline constexpr std::string_view CAPTURE_TERRITORIES_PREFIX = "feature_capture_territories_";
inline constexpr std::string_view CAPTURE_TERRITORIES_POSTFIX = "_feature_capture_territories";
inline constexpr std::string_view COINS = "ct_coins";
inline constexpr std::string_view STARS = "ct_stars";
inline constexpr std::string_view BOOKS = "ct_books";
inline constexpr std::string_view TOKENS = "ct_tokens";
inline constexpr std::string_view ADVISOR_CARD = "ct_advisor_card";
inline constexpr std::string_view MAIN_SCREEN = "main_screen";
inline constexpr std::string_view ADVISOR_UPGRADE = "advisor_upgrade";
inline constexpr std::string_view ROYAL_MACHINE = "royal_machine";
inline constexpr std::string_view BP_LAST_CHANCE = "battle_pass_last_chance_popup";
inline constexpr std::string_view BP_HUD_BUTTON = "battle_pass_main_screen";
inline constexpr std::string_view BP_SCREEN = "battle_pass_screen";
inline constexpr std::string_view BP_POPUP = "battle_pass_popup";
inline constexpr std::string_view HEX_OPENED = "hex_open";
inline constexpr std::string_view GOAL_COMPLETE = "goals";
inline constexpr std::string_view INVESTOR = "ads_investor";
inline constexpr std::string_view SOFT_UPGRADES = "buy_upgrades";
inline constexpr std::string_view OFFLINE = "offline_earnings";
}  // namespace CtConstants::AnalyticsPlacements

}  // namespace mapwright
