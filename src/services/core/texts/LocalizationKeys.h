#pragma once
#include <string_view>

#include "services/core/ids/ResourceId.h"

namespace mapwright {

namespace Constants::Localization::Global {
inline constexpr std::string_view DAY_KEY = "offline_earnings_popup_d";
inline constexpr std::string_view HOUR_KEY = "offline_earnings_popup_h";
inline constexpr std::string_view MINUTES_KEY = "offline_earnings_popup_m";
inline constexpr std::string_view SECOND_KEY = "offline_earnings_popup_s";
inline constexpr std::string_view MAX_KEY = "offline_earnings_popup_max";
inline constexpr std::string_view CLAIM_KEY = "offline_earnings_popup_button_claim";
inline constexpr std::string_view CLAIM_X_KEY = "offline_earnings_popup_button_claim_reward";
inline constexpr std::string_view GET_KEY = "offline_earnings_popup_get";
inline constexpr std::string_view FREE_KEY = "shop_chest_common_free";
inline constexpr std::string_view SKIP_KEY = "skip_key";
inline constexpr std::string_view LEVEL_KEY = "house_upgrade_popup_level";
inline constexpr std::string_view LVL_KEY = "house_upgrade_popup_item_lvl";
inline constexpr std::string_view LV_KEY = "offline_earnings_popup_lv";
inline constexpr std::string_view NEXT_LEVEL = "goals_popup_next_level";
inline constexpr std::string_view BUY_KEY = "offer_popup_buy";
inline constexpr std::string_view SALE_KEY = "offer_popup_sale";
inline constexpr std::string_view GO_KEY = "main_screen_goals_progressbar_go";
inline constexpr std::string_view SOON = "ct_event_window_soon";
inline constexpr std::string_view START = "leaderboard_waiting_popup_start";
}  // namespace Constants::Localization::Global

namespace Constants::Localization::Settings {
inline constexpr std::string_view SETTINGS_HEADER = "settings_popup_name";
inline constexpr std::string_view SETTINGS_VIBRATION = "settings_popup_vibration";
inline constexpr std::string_view SETTINGS_SOUNDS = "settings_popup_sounds";
inline constexpr std::string_view SETTINGS_MUSIC = "settings_popup_music";
inline constexpr std::string_view SETTINGS_SUPPORT = "settings_popup_support";
inline constexpr std::string_view SETTINGS_PRIVACY = "settings_popup_privacy_policy";
inline constexpr std::string_view SETTINGS_WITHDRAW = "settings_popup_withdraw_consent";
}  // namespace Constants::Localization::Settings

namespace Constants::Localization::NoAds {
inline constexpr std::string_view NO_ADS_HEADER_UP = "no_ads_popup_header_1";
inline constexpr std::string_view NO_ADS_HEADER_DOWN = "no_ads_popup_header_2";
inline constexpr std::string_view NO_ADS_HEADER_BONUS = "no_ads_popup_bonus";
inline constexpr std::string_view NO_ADS_CRYSTALS = "no_ads_crystals";
inline constexpr std::string_view NO_ADS_STARS = "no_ads_stars";
inline constexpr std::string_view NO_ADS_SKIP_TICKETS = "no_ads_skip_tickets";
}  // namespace Constants::Localization::NoAds

namespace Constants::Localization::OfflineEarning {
inline constexpr std::string_view OFFLINE_HEADER = "offline_earnings_popup_header";
inline constexpr std::string_view OFFLINE_TITLE_LEFT = "offline_earnings_popup_absent_text_left";
inline constexpr std::string_view OFFLINE_TITLE_RIGHT = "offline_earnings_popup_absent_text_right";
}  // namespace Constants::Localization::OfflineEarning

namespace Constants::Localization::Investor {
inline constexpr std::string_view BONUS_LABEL = "investor_bonus_text";
}  // namespace Constants::Localization::Investor

namespace Constants::Localization::UpgradeHouse {
inline constexpr std::string_view LEVEL_MAX = "house_upgrade_popup_level_max";
inline constexpr std::string_view REQUIRES_ITEM_LEVEL = "house_upgrade_popup_requires_item";
inline constexpr std::string_view FIND_ITEM_LEVEL = "house_upgrade_popup_find_the_item";
inline constexpr std::string_view CITY_UPGRADE = "city_upgrade_popup_upgrade_text";
inline constexpr std::string_view NO_SUPPLY = "building_popup_no_supply";
inline constexpr std::string_view NO_BUYER = "building_popup_no_buyer";
inline constexpr std::string_view QUEST_REWARD_COMPLETED = "quest_popup_completed";
inline constexpr std::string_view QUEST_REWARD_BUTTON = "quest_popup_reward_button";
}  // namespace Constants::Localization::UpgradeHouse

namespace Constants::Localization::HouseName {
inline constexpr std::string_view NAME_TEMPLATE = "house_name_template";
inline constexpr std::string_view CITY_NAME = "house_name_city";
}  // namespace Constants::Localization::HouseName

namespace Constants::Localization::Inventory {
inline constexpr std::string_view RECEIVED = "inventory_popup_received";
inline constexpr std::string_view TO_BE_RECEIVED = "inventory_popup_to_be_received";
inline constexpr std::string_view LOCK = "inventory_popup_lock";
inline constexpr std::string_view UPGRADE_LVL = "item_upgrade_popup_lvl";
inline constexpr std::string_view UPGRADE_LVL_INFINITE = "item_upgrade_popup_lvl_infinite";
inline constexpr std::string_view UPGRADE_LABEL = "item_upgrade_popup_button";
inline constexpr std::string_view MAX_LVL = "item_upgrade_popup_max";
}  // namespace Constants::Localization::Inventory

namespace Constants::Localization::Rarity {
inline constexpr std::string_view COMMON = "common";
inline constexpr std::string_view UNCOMMON = "uncommon";
inline constexpr std::string_view RARE = "rare";
inline constexpr std::string_view EPIC = "epic";
inline constexpr std::string_view LEGENDARY = "legendary";
}  // namespace Constants::Localization::Rarity

namespace Constants::Localization::Hud {
inline constexpr std::string_view BOOST_SPEED = "button_boost_text";
inline constexpr std::string_view BOOST_INCOME = "button_extra_boost_text";
inline constexpr std::string_view BOOST_SPEED_PARTICLE = "particle_speed_text";
inline constexpr std::string_view BOOST_INCOME_PARTICLE = "particle_income_text";
inline constexpr std::string_view NEW_PACK = "new_pack";
}  // namespace Constants::Localization::Hud

namespace Constants::Localization::Shop {
inline constexpr std::string_view CHEST_HEADER = "shop_chest_header";
inline constexpr std::string_view COINS_HEADER = "shop_coins_header";
inline constexpr std::string_view CRYSTALS_HEADER = "shop_crystals_header";
inline constexpr std::string_view TOKENS_HEADER = "resources_name_61";
inline constexpr std::string_view SKIP_TICKET_DESCRIPTION = "shop_skip_tickets_description";
inline constexpr std::string_view COMMON_CHEST = "shop_chest_common_header";
inline constexpr std::string_view COMMON_CHEST_TIMER = "shop_chest_common_free_description_1";
inline constexpr std::string_view EPIC_CHEST = "shop_chest_epic";
inline constexpr std::string_view CLOCKS_HEADER = "shop_clocks_header";
inline constexpr std::string_view LEFT_TO_USE = "shop_window_left_to_use";
}  // namespace Constants::Localization::Shop

namespace Constants::Localization::ChestPopup {
inline constexpr std::string_view RESOURCE = "chest_popup_resource";
inline constexpr std::string_view NEXT_LEVEL = "chest_popup_to_next_level";
inline constexpr std::string_view INVENTORY = "chest_popup_inventory";
inline constexpr std::string_view STAR = "chest_information_popup_items_stars";
inline constexpr std::string_view COIN_PACK_1 = "small_coin_pack";
inline constexpr std::string_view COIN_PACK_2 = "medium_coin_pack";
inline constexpr std::string_view COIN_PACK_3 = "large_coin_pack";

std::string_view GetKeyForResource(ResourceId guid);
}  // namespace Constants::Localization::ChestPopup

namespace Constants::Localization::MapLocks {
inline constexpr std::string_view UNLOCK_KEY = "closed_sector_button";
inline constexpr std::string_view REGION_LOCK_LABEL = "map_region_lock_label";
}  // namespace Constants::Localization::MapLocks

namespace Constants::Localization::Hint {
inline constexpr std::string_view ADS_NOT_AVAILABLE = "ads_not_available";
inline constexpr std::string_view NOT_ENOUGH_CURRENCY = "not_enough_currency";
inline constexpr std::string_view NO_INTERNET_CONNECTION = "no_internet_header";
inline constexpr std::string_view CHOOSE_REWARD = "excavations_screen_choose_reward";
}  // namespace Constants::Localization::Hint

namespace Constants::Localization::Enemies {
inline constexpr std::string_view FREE_GOLD_REWARD = "nomad_village_popup_coin_reward";
inline constexpr std::string_view FREE_GOLD_REWARD_DESCRIPTION = "nomad_village_popup_coin_reward_description";
inline constexpr std::string_view SOFT_UPGRADE_REWARD = "nomad_village_popup_soft_upgrade_reward";
inline constexpr std::string_view SOFT_UPGRADE_REWARD_DESCRIPTION =
    "nomad_village_popup_soft_upgrade_reward_description";
inline constexpr std::string_view DEFENDER_REWARD = "nomad_village_popup_defender_reward";
inline constexpr std::string_view DEFENDER_REWARD_DESCRIPTION = "nomad_village_popup_defender_reward_description";
}  // namespace Constants::Localization::Enemies

namespace Constants::Localization::Repair {
inline constexpr std::string_view REPAIR_LABEL = "building_repair_popup_repair_button";
}  // namespace Constants::Localization::Repair

namespace Constants::Localization::RocketWindow {
inline constexpr std::string_view GOALS_PROGRESS = "rocket_window_goals_progress";
}  // namespace Constants::Localization::RocketWindow

namespace Constants::Localization::GenericMessage {
inline constexpr std::string_view CONFIRMATION = "generic_message_confirmation";
inline constexpr std::string_view OK = "generic_message_ok";
inline constexpr std::string_view CANCEL = "generic_message_cancel";
}  // namespace Constants::Localization::GenericMessage

namespace Constants::Localization::SecretsOfTheSea {
inline constexpr std::string_view SECRETS_OF_THE_SEA = "secrets_of_the_sea";
}  // namespace Constants::Localization::SecretsOfTheSea

namespace Constants::Localization::Leaderboard {
inline constexpr std::string_view PEACE_PHASE_BUTTON_COMING_SOON = "leaderboard_waiting_popup_coming_soon";
inline constexpr std::string_view ACTIVE_PHASE_BUTTON_GO = "main_screen_goals_progressbar_go";
inline constexpr std::string_view HUD_BUTTON_FINISH = "leaderboard_hud_button_finish";
inline constexpr std::string_view RANK = "leaderboard_reward_popup_rank";
inline constexpr std::string_view LVL = "leaderboard_popup_lvl";
inline constexpr std::string_view COMPLETED = "leaderboard_popup_completed";
}  // namespace Constants::Localization::Leaderboard

namespace Constants::Localization::PortWindow {
inline constexpr std::string_view PORT_INFO_WINDOW_HEADER = "port_info_popup_header";
inline constexpr std::string_view PORT_INFO_WINDOW_BODY = "port_info_popup_description";
}  // namespace Constants::Localization::PortWindow

namespace Constants::Localization::RailroadWindow {
inline constexpr std::string_view RAILROAD_INFO_WINDOW_HEADER = "railroad_info_popup_header";
inline constexpr std::string_view RAILROAD_INFO_WINDOW_BODY = "railroad_info_popup_description";
}  // namespace Constants::Localization::RailroadWindow

namespace Constants::Localization::BattlePass {
inline constexpr std::string_view CYCLED_NEXT_SUPPLY = "battle_pass_next_supply";
inline constexpr std::string_view CYCLED_DESCRIPTION = "battle_pass_cycled_description";
inline constexpr std::string_view NEED_SILVER_LANE = "battle_pass_need_silver_lane";
inline constexpr std::string_view FORGOTTEN_REWARDS_BODY = "battle_pass_forgotten_rewards_body";
}  // namespace Constants::Localization::BattlePass

namespace Constants::Localization::LostTreasures {
inline constexpr std::string_view REWARD_FREE = "lost_treasures_reward_choose_screen_free";
inline constexpr std::string_view DAILY_PURCHASE_LIMIT = "lost_treasures_shop_daily_limit";
}  // namespace Constants::Localization::LostTreasures

namespace Constants::Localization::DailyRewards {
inline constexpr std::string_view DAILY_QUESTS_HEADER = "daily_tasks_header";
inline constexpr std::string_view WEEKLY_QUESTS_HEADER = "weekly_tasks_header";
inline constexpr std::string_view DAILY_REWARD_HEADER = "daily_rewards_header";
inline constexpr std::string_view DAILY_REWARD_DESCRIPTION = "daily_rewards_description";
inline constexpr std::string_view TIMER = "daily_rewards_timer";
inline constexpr std::string_view DAILY_REWARD_DAY = "daily_reward_day";
}  // namespace Constants::Localization::DailyRewards

namespace Constants::Localization::Hub {
inline constexpr std::string_view SHRINE_DESCRIPTION = "hub_shrine_window_description";
inline constexpr std::string_view LIMIT = "hub_market_limit";
inline constexpr std::string_view SHOP_LOCKED = "hub_market_locked";
inline constexpr std::string_view REQUIRED_BUILDING_LEVEL = "hub_required_building_level";
inline constexpr std::string_view REQUIRED_BUILDING_TO_UPGRADE = "hub_required_building_to_upgrade";
inline constexpr std::string_view YOU_WILL_OPEN = "hub_you_will_open";
inline constexpr std::string_view NEW_BUILDING = "hub_new_building";
inline constexpr std::string_view MARKET_SOLD = "hub_market_sold";
inline constexpr std::string_view MINE_PROGRESS_BAR_DESCRIPTION = "hub_mine_progress_bar_description";
inline constexpr std::string_view FINISH_NOW = "hub_finish_now";
inline constexpr std::string_view ADVISOR_APPOINTED = "city_upgrade_popup_advisor_at_work";
inline constexpr std::string_view HUB_TOWN_HALL_MINISTRY_LOCK = "hub_town_hall_ministry_lock";
inline constexpr std::string_view HUB_SHRINE_SUMMON = "hub_shrine_summon";
inline constexpr std::string_view ADVISOR_MINISTRY_APPOINTMENT_CONFIRMATION =
    "advisor_ministry_appointment_confirmation";
inline constexpr std::string_view ADVISOR_CITY_APPOINTMENT_CONFIRMATION = "advisor_city_appointment_confirmation";
inline constexpr std::string_view HUB_ADVISOR_OFFER_DESCRIPTION = "hub_advisor_offer_description";
inline constexpr std::string_view TOWN_HALL = "hub_main_header_town_hall";
inline constexpr std::string_view CRYSTAL_MINE = "hub_main_header_crystal_mine";
inline constexpr std::string_view ACADEMY = "hub_main_header_academy";
inline constexpr std::string_view ELIXIR_MINE = "hub_main_header_elixir_mine";
inline constexpr std::string_view MARKET = "hub_main_header_market";
inline constexpr std::string_view SHRINE = "hub_main_header_shrine";
inline constexpr std::string_view LEVEL_MAX = "hub_max_level";

// Any other text is given back unchanged.
std::string_view GetKeyForHubBuilding(std::string_view buildingGuid);
}  // namespace Constants::Localization::Hub

namespace Constants::Localization::CaptureTerritories {
inline constexpr std::string_view LAST_CHANCE = "last_chance";
inline constexpr std::string_view PREMIUM_DESCRIPTION = "ct_premium_pass_description";
}  // namespace Constants::Localization::CaptureTerritories

namespace Constants::Localization::RandomCard {
inline constexpr std::string_view ITEM_COMMON = "random_card_desctiption_5";
inline constexpr std::string_view ITEM_UNCOMMON = "random_card_desctiption_1";
inline constexpr std::string_view ITEM_RARE = "random_card_desctiption_2";
inline constexpr std::string_view ITEM_EPIC = "random_card_desctiption_3";
inline constexpr std::string_view ITEM_LEGENDARY = "random_card_desctiption_4";

// Any other id is given back unchanged.
std::string_view GetKeyForRandomCard(ResourceId guid);
}  // namespace Constants::Localization::RandomCard

namespace CtConstants::Localization {
inline constexpr std::string_view CT_SHOP_FREE_PACK_GIFT = "ct_shop_free_pack_gift";
}  // namespace CtConstants::Localization

}  // namespace mapwright
