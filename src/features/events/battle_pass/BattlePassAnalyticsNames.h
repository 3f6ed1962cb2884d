#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Analytics::BattlePass {
inline constexpr std::string_view UNLOCKED = "battle_pass_unlocked";
inline constexpr std::string_view STARTED = "battle_pass_started";
inline constexpr std::string_view UPGRADE = "battle_pass_upgrade";
inline constexpr std::string_view CLICK = "battle_pass_click";
inline constexpr std::string_view REWARD_TAKEN = "battle_pass_reward_taken";
inline constexpr std::string_view PROGRESS = "battle_pass_progress";
inline constexpr std::string_view RESULT = "battle_pass_result";
inline constexpr std::string_view COIN_COLLECTED = "battle_pass_coin_collected";
inline constexpr std::string_view RENEW_CHEST = "renew_chest";  // reported as the lane of the repeating reward
}  // namespace Constants::Analytics::BattlePass

}  // namespace mapwright
