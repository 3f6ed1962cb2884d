#pragma once
#include <string_view>

namespace mapwright::Constants::Localization::LeaveLevel {
inline constexpr std::string_view ROCKET_NOT_READY = "leave_level_rocket_not_ready";
inline constexpr std::string_view COINS_STAY = "next_island_coins";
inline constexpr std::string_view COINS_AND_CHEST_STAY = "leave_level_coins_and_chest";
inline constexpr std::string_view LEAVE = "leave_level_yes";
inline constexpr std::string_view STAY = "leave_level_no";
}  // namespace mapwright::Constants::Localization::LeaveLevel

// What each kind of goal asks for.
namespace mapwright::Constants::Localization::GoalDescriptions {
inline constexpr std::string_view ACCUMULATE_N_COINS = "goal_accumulate_n_coins";
inline constexpr std::string_view EARN_N_COINS = "goal_earn_n_coins";
inline constexpr std::string_view EARN_N_CRYSTALS = "goal_earn_n_crystals";
inline constexpr std::string_view EARN_N_STARS = "goal_earn_n_stars";
inline constexpr std::string_view SPEND_N_CRYSTALS = "goal_spend_n_crystals";
inline constexpr std::string_view SPEND_N_STARS = "goal_spend_n_stars";
inline constexpr std::string_view RECEIVE_CITY_INCOME = "goal_receive_city_income";
inline constexpr std::string_view SELL_RESOURCE = "goal_sell_resource";
inline constexpr std::string_view UPGRADE_CITY_N_TIMES = "goal_upgrade_city_n_times";
inline constexpr std::string_view OPEN_N_HEXES = "goal_open_n_hexes";
inline constexpr std::string_view OPEN_ALL_HEXES = "goal_open_all_hexes";
inline constexpr std::string_view OPEN_ALL_HEXES_IN_SECTOR = "goal_open_all_hexes_in_sector";
inline constexpr std::string_view OPEN_N_SECTORS = "goal_open_n_sectors";
inline constexpr std::string_view OPEN_ALL_SECTORS = "goal_open_all_sectors";
inline constexpr std::string_view OPEN_BUILDING = "goal_open_building";
inline constexpr std::string_view OPEN_N_BUILDINGS = "goal_open_n_buildings";
inline constexpr std::string_view CONNECT_BUILDINGS = "goal_connect_buildings";
inline constexpr std::string_view SEND_TO_WAREHOUSE = "goal_send_to_warehouse";
inline constexpr std::string_view SEND_TO_ROCKET = "goal_send_to_rocket";
inline constexpr std::string_view COMPLETE_N_QUESTS = "goal_complete_n_quests";
inline constexpr std::string_view COMPLETE_N_LEVELS = "goal_complete_n_levels";
inline constexpr std::string_view LOGIN_IN_GAME_N_TIMES = "goal_login_in_game_n_times";
inline constexpr std::string_view MAKE_N_PURCHASE = "goal_make_n_purchase";
inline constexpr std::string_view WATCH_REWARD_N_TIMES = "goal_watch_reward_n_times";
inline constexpr std::string_view UPGRADE_ANY_ITEM = "goal_upgrade_any_item";
inline constexpr std::string_view UPGRADE_ITEM = "goal_upgrade_item";
inline constexpr std::string_view LEVEL_UP_BUILDING = "goal_level_up_building";
inline constexpr std::string_view UPGRADE_N_BUILDINGS = "goal_upgrade_n_buildings";
inline constexpr std::string_view UPGRADE_SECTOR = "goal_upgrade_sector";
}  // namespace mapwright::Constants::Localization::GoalDescriptions
