#pragma once
#include <string_view>

// Why the hint of a goal leads nowhere now, and what the player has to do first.
namespace mapwright::Constants::Localization::GoalHints {
inline constexpr std::string_view NOTHING_TO_DO = "goal_hint_nothing_to_do";
inline constexpr std::string_view UNLOCK_REGION = "goal_hint_unlock_region";
inline constexpr std::string_view OPEN_LAND = "goal_hint_open_land";
inline constexpr std::string_view ZOOM_OUT = "goal_hint_zoom_out";
}  // namespace mapwright::Constants::Localization::GoalHints
