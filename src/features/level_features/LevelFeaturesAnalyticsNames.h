#pragma once
#include <string_view>

namespace mapwright {

// Why a currency was taken.
namespace Constants::Analytics::Withdraw {
inline constexpr std::string_view SOFT_UPGRADES = "buy_upgrades";
inline constexpr std::string_view INVESTOR_CLAIM = "investor_claim";
}  // namespace Constants::Analytics::Withdraw

// Why a currency was given.
namespace Constants::Analytics::Income {
inline constexpr std::string_view MAP_COIN = "map_coin";
inline constexpr std::string_view MAP_CHEST = "map_chest";
inline constexpr std::string_view INVESTOR = "investor";
inline constexpr std::string_view OFFLINE = "offline";
}  // namespace Constants::Analytics::Income

// Where the shop, an offer or a purchase was opened from.
namespace Constants::Analytics::WindowsName {
inline constexpr std::string_view MAP_CHEST_POPUP = "MapChestPopup";
inline constexpr std::string_view SOFT_UPGRADES_WINDOW = "SoftUpgradesWindow";
}  // namespace Constants::Analytics::WindowsName

// The reasons for ads. A skip ticket spent in place of an ad is withdrawn under the same name.
namespace Constants::AdsPlacements {
inline constexpr std::string_view INVESTOR_REWARDED = "ad_rewarded_investor";
inline constexpr std::string_view DOUBLE_BOOSTER_REWARDED = "ad_rewarded_x2_booster";
inline constexpr std::string_view DOUBLE_EXTRA_BOOSTER_REWARDED = "ad_rewarded_x2_income";
inline constexpr std::string_view OFFLINE_REWARDED = "ad_rewarded_offline_reward";
inline constexpr std::string_view CHEST_MAP_REWARDED = "ad_rewarded_map_chest";
}  // namespace Constants::AdsPlacements

}  // namespace mapwright
