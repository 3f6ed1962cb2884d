#pragma once
#include <string_view>

namespace mapwright {

// Why a currency was taken.
namespace Constants::Analytics::Withdraw {
inline constexpr std::string_view ITEM_UPGRADE = "item_upgrade";
inline constexpr std::string_view COMMON_CHEST_OPEN = "common_chest_open";
inline constexpr std::string_view EPIC_CHEST_OPEN = "epic_chest_open";
}  // namespace Constants::Analytics::Withdraw

// The events of cards and chests.
namespace Constants::Analytics::Inventory {
inline constexpr std::string_view ITEM_INCOME = "item_income";
inline constexpr std::string_view ITEM_UPGRADE = "item_upgrade";
inline constexpr std::string_view CHEST = "chest";
}  // namespace Constants::Analytics::Inventory

// Where the shop, an offer or a purchase was opened from.
namespace Constants::Analytics::WindowsName {
inline constexpr std::string_view BUY_RESOURCES_POPUP = "buy_resources_popup";
}  // namespace Constants::Analytics::WindowsName

namespace Constants::Analytics::DailyRewards {
inline constexpr std::string_view DAILY_REWARD = "feature_daily_weekly";
}  // namespace Constants::Analytics::DailyRewards

// Placements of the timed events, and what is added to them for rewards and chests.
namespace Constants::Analytics::Events {
inline constexpr std::string_view LEADERBOARD = "feature_leaderboard";
inline constexpr std::string_view BATTLE_PASS = "feature_battle_pass";
inline constexpr std::string_view LOST_TREASURE = "feature_lost_treasure";
inline constexpr std::string_view SECRETS_OF_THE_SEA = "feature_secrets_of_the_sea";
inline constexpr std::string_view REWARDS_POSTFIX = "_rewards";
inline constexpr std::string_view CHEST_PREFIX = "chest_";

// Whether a placement belongs to a timed event or to the daily rewards.
bool IsEventPlacement(std::string_view placement);
}  // namespace Constants::Analytics::Events

// The reasons for ads. A skip ticket spent in place of an ad is withdrawn under the same name.
namespace Constants::AdsPlacements {
inline constexpr std::string_view CHEST_OPEN_REWARDED = "ad_rewarded_open_rare_chest";
inline constexpr std::string_view REWARD_WINDOW_X2 = "ad_rewarded_x2_chest";
}  // namespace Constants::AdsPlacements

// Placements and names that the territory-capture event reports.
namespace CtConstants::AnalyticsPlacements {
inline constexpr std::string_view CAPTURE_TERRITORIES_PREFIX = "feature_capture_territories_";
}  // namespace CtConstants::AnalyticsPlacements

}  // namespace mapwright
