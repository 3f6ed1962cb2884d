#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Analytics::DailyRewards {
inline constexpr std::string_view DAILY = "daily";
inline constexpr std::string_view DAILY_MISSIONS = "Daily_Missions_";
inline constexpr std::string_view WEEKLY = "weekly";
inline constexpr std::string_view WEEKLY_MISSIONS = "Weekly_Missions_";

inline constexpr std::string_view QUEST_AVAILABLE = "quest_available";
inline constexpr std::string_view QUEST_DONE = "quest_done";
inline constexpr std::string_view QUEST_REWARD_CLAIMED = "quest_reward_claimed";
inline constexpr std::string_view QUEST_CHEST_CLAIMED = "quest_chest_claimed";
inline constexpr std::string_view DAILY_REWARD_AVAILABLE = "daily_reward_available";
inline constexpr std::string_view DAILY_REWARD_CLAIMED = "daily_reward_claimed";
}  // namespace Constants::Analytics::DailyRewards

}  // namespace mapwright
