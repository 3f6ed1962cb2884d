#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Analytics::DailyRewards {
inline constexpr std::string_view DAILY = "daily";
inline constexpr std::string_view DAILY_MISSIONS = "Daily_Missions_";
inline constexpr std::string_view WEEKLY = "weekly";
inline constexpr std::string_view WEEKLY_MISSIONS = "Weekly_Missions_";
}  // namespace Constants::Analytics::DailyRewards

}  // namespace mapwright
