#pragma once
#include <string>

#include "features/rewards/names/RewardsAnalyticsNames.h"

namespace mapwright {

// Why a currency was given.
namespace Constants::Analytics::Income {
inline constexpr std::string_view BATTLE_PASS = "battle_pass";
inline constexpr std::string_view LEADERBOARD = "leaderboard";
}  // namespace Constants::Analytics::Income

// Where the shop, an offer or a purchase was opened from.
namespace Constants::Analytics::WindowsName {
inline constexpr std::string_view ROYAL_MACHINE_WINDOW = "RoyalMachineWindow";
}  // namespace Constants::Analytics::WindowsName

// The reasons for ads. A skip ticket spent in place of an ad is withdrawn under the same name.
namespace Constants::AdsPlacements {
inline constexpr std::string_view CT_SHOP_TOKENS = "ad_rewarded_tokens";
}  // namespace Constants::AdsPlacements

namespace CtConstants::BattlePass {
inline constexpr std::string_view BATTLE_PASS_NAME = "battle_pass";
}  // namespace CtConstants::BattlePass

// Placements and names that the territory-capture event reports.
namespace CtConstants::AnalyticsPlacements {
inline constexpr std::string_view CAPTURE_TERRITORIES_POSTFIX = "_feature_capture_territories";
inline constexpr std::string_view COINS = "ct_coins";
inline constexpr std::string_view ADVISOR_CARD = "ct_advisor_card";
inline constexpr std::string_view MAIN_SCREEN = "main_screen";
inline constexpr std::string_view ADVISOR_UPGRADE = "advisor_upgrade";
inline constexpr std::string_view ROYAL_MACHINE = "royal_machine";
inline constexpr std::string_view BP_LAST_CHANCE = "battle_pass_last_chance_popup";
inline constexpr std::string_view BP_HUD_BUTTON = "battle_pass_main_screen";
inline constexpr std::string_view BP_SCREEN = "battle_pass_screen";
inline constexpr std::string_view BP_POPUP = "battle_pass_popup";
inline constexpr std::string_view LEADERBOARD_PAGE = "leaderboard";
inline constexpr std::string_view BATTLE_PASS_PAGE = "battle_pass";
inline constexpr std::string_view FORGOTTEN_REWARDS = "ctforgottenrewardswindow";
inline constexpr std::string_view INVESTOR = "ads_investor";
inline constexpr std::string_view SOFT_UPGRADES = "buy_upgrades";
inline constexpr std::string_view OFFLINE = "offline_earnings";
inline constexpr std::string_view GOALS = "goals";

// "feature_capture_territories_leaderboard"
inline std::string EventPlacement(std::string_view place) {
    return std::string(CAPTURE_TERRITORIES_PREFIX).append(place);
}
// "ad_rewarded_tokens_feature_capture_territories"
inline std::string EventAd(std::string_view placement) {
    return std::string(placement).append(CAPTURE_TERRITORIES_POSTFIX);
}
}  // namespace CtConstants::AnalyticsPlacements

}  // namespace mapwright
