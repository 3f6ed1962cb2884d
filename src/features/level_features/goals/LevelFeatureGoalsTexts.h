#pragma once
#include <string_view>

namespace mapwright::Constants::Localization::GoalDescriptions {
inline constexpr std::string_view BUY_ALL_SOFT_UPGRADES = "goal_buy_all_soft_upgrades";
inline constexpr std::string_view BUY_SOFT_UPGRADE_N_TIMES = "goal_buy_soft_upgrade_n_times";
inline constexpr std::string_view ACTIVATE_N_BOOSTERS = "goal_activate_n_boosters";
inline constexpr std::string_view COLLECT_N_MAP_COINS = "goal_collect_n_map_coins";
inline constexpr std::string_view OPEN_N_CHESTS = "goal_open_n_chests";
}  // namespace mapwright::Constants::Localization::GoalDescriptions

namespace mapwright::Constants::Localization::GoalHints {
inline constexpr std::string_view COINS_COME = "goal_hint_coins_come";
}  // namespace mapwright::Constants::Localization::GoalHints
