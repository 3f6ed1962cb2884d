#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Analytics {
inline constexpr std::string_view BUILDING_UPGRADE = "building_upgrade";
}

// Why a currency was taken.
namespace Constants::Analytics::Withdraw {
inline constexpr std::string_view MAP_UPGRADE_BUILDING = "map_upgrade_building";
inline constexpr std::string_view NEW_REGION = "buy_new_region";
inline constexpr std::string_view FINISH_LEVEL = "continent_complete";
}  // namespace Constants::Analytics::Withdraw

// Why a currency was given.
namespace Constants::Analytics::Income {
inline constexpr std::string_view START_LEVEL = "continent_start";
inline constexpr std::string_view CITY = "city";
inline constexpr std::string_view QUEST = "quest";
inline constexpr std::string_view INTERSTITIAL_AD = "interstitialAdCoins";
inline constexpr std::string_view REWARDED_AD = "rewardedAdCoins";
}  // namespace Constants::Analytics::Income

// The currencies of the territory-capture event.
namespace CtConstants::AnalyticsPlacements {
inline constexpr std::string_view STARS = "ct_stars";
inline constexpr std::string_view BOOKS = "ct_books";
inline constexpr std::string_view TOKENS = "ct_tokens";
}  // namespace CtConstants::AnalyticsPlacements

// The reasons for ads. A skip ticket spent in place of an ad is withdrawn under the same name.
namespace Constants::AdsPlacements {
inline constexpr std::string_view REGION_OPEN_INTERSTITIAL = "ad_interstitial_region_open";
inline constexpr std::string_view TILE_OPEN_INTERSTITIAL = "ad_interstitial_tile_open";
inline constexpr std::string_view HOUSE_UPGRADE_INTERSTITIAL = "ad_interstitial_house_upgrade";
inline constexpr std::string_view DOUBLE_QUEST_REWARDED = "ad_rewarded_x2_quest";
inline constexpr std::string_view BUILDING_UPGRADE_REWARDED = "ad_rewarded_building_upgrade";
}  // namespace Constants::AdsPlacements

}  // namespace mapwright
