#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::BattlePass {
inline constexpr std::string_view CYCLED_NEXT_SUPPLY = "battle_pass_next_supply";
inline constexpr std::string_view CYCLED_DESCRIPTION = "battle_pass_cycled_description";
inline constexpr std::string_view NEED_SILVER_LANE = "battle_pass_need_silver_lane";
inline constexpr std::string_view FORGOTTEN_REWARDS_BODY = "battle_pass_forgotten_rewards_body";
inline constexpr std::string_view SILVER_LANE_HEADER = "battle_pass_lane_buy_silver_header";
inline constexpr std::string_view GOLD_LANE_HEADER = "battle_pass_lane_buy_gold_header";
}  // namespace Constants::Localization::BattlePass

}  // namespace mapwright
