#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::DailyRewards {
inline constexpr std::string_view DAILY_QUESTS_HEADER = "daily_tasks_header";
inline constexpr std::string_view WEEKLY_QUESTS_HEADER = "weekly_tasks_header";
inline constexpr std::string_view DAILY_REWARD_HEADER = "daily_rewards_header";
inline constexpr std::string_view DAILY_REWARD_DESCRIPTION = "daily_rewards_description";
inline constexpr std::string_view DAILY_REWARD_DAY = "daily_reward_day";
}  // namespace Constants::Localization::DailyRewards

namespace Constants::Localization::GoalDescriptions {
inline constexpr std::string_view COMPLETE_N_DAILY_QUESTS = "goal_complete_n_daily_quests";
}  // namespace Constants::Localization::GoalDescriptions

}  // namespace mapwright
