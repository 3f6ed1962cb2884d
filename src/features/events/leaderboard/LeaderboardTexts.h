#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::Leaderboard {
inline constexpr std::string_view PEACE_PHASE_BUTTON_COMING_SOON = "leaderboard_waiting_popup_coming_soon";
inline constexpr std::string_view ACTIVE_PHASE_BUTTON_GO = "main_screen_goals_progressbar_go";
inline constexpr std::string_view HUD_BUTTON_FINISH = "leaderboard_hud_button_finish";
inline constexpr std::string_view RANK = "leaderboard_reward_popup_rank";
inline constexpr std::string_view LVL = "leaderboard_popup_lvl";
inline constexpr std::string_view COMPLETED = "leaderboard_popup_completed";
}  // namespace Constants::Localization::Leaderboard

}  // namespace mapwright
