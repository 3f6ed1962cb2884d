#pragma once
#include <string_view>

namespace mapwright {

// Why a currency was taken.
namespace Constants::Analytics::Withdraw {
inline constexpr std::string_view GOAL_SKIP = "goal_skip";
}  // namespace Constants::Analytics::Withdraw

// Why a currency was given.
namespace Constants::Analytics::Income {
inline constexpr std::string_view GOAL_COMPLETE = "goal_complete";
}  // namespace Constants::Analytics::Income

namespace Constants::Analytics::Events {
inline constexpr std::string_view CHEST_GOALS = "chest_feature_goals";
inline constexpr std::string_view GOAL_COMPLETED = "goal_completed";
inline constexpr std::string_view GOAL_REWARD_TAKEN = "goal_reward_taken";
}  // namespace Constants::Analytics::Events

// The reasons for ads. A skip ticket spent in place of an ad is withdrawn under the same name.
namespace Constants::AdsPlacements {
inline constexpr std::string_view GOAL_CHEST_INTERSTITIAL = "ad_interstitial_goal_chest";
inline constexpr std::string_view GOAL_SKIP_REWARDED = "ad_rewarded_goal_skip";
}  // namespace Constants::AdsPlacements

}  // namespace mapwright
