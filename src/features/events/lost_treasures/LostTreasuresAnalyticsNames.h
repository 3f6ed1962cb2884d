#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Analytics::LostTreasures {
inline constexpr std::string_view EVENT = "lost_treasures";
inline constexpr std::string_view COMPLETE = "complete";
inline constexpr std::string_view FULL_COMPLETE = "full_complete";
inline constexpr std::string_view RESET = "reset";
inline constexpr std::string_view COMPLETE_AND_RESET = "complete_and_reset";
inline constexpr std::string_view STONE = "stone";
}  // namespace Constants::Analytics::LostTreasures

// The reasons for ads. A skip ticket spent in place of an ad is withdrawn under the same name.
namespace Constants::AdsPlacements {
inline constexpr std::string_view LT_SHOP_REWARDED = "ad_rewarded_lt_shop";
}  // namespace Constants::AdsPlacements

}  // namespace mapwright
