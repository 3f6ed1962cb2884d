#pragma once
#include <string_view>

namespace mapwright {

// `{0}` stands for the number of the leaderboard, or of its day.
namespace Constants::Analytics::Leaderboard {
inline constexpr std::string_view EVENT_NAME = "leaderboard_{0}";
inline constexpr std::string_view MILESTONE_NAME = "day_{0}";
}  // namespace Constants::Analytics::Leaderboard

}  // namespace mapwright
