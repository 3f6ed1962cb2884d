#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::Leaderboard {
inline constexpr std::string_view RANK = "leaderboard_reward_popup_rank";
inline constexpr std::string_view LVL = "leaderboard_popup_lvl";
inline constexpr std::string_view COMPLETED = "leaderboard_popup_completed";
}  // namespace Constants::Localization::Leaderboard

}  // namespace mapwright
