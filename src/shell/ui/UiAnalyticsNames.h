#pragma once
#include <string_view>

namespace mapwright {

// The reasons for ads.
namespace Constants::AdsPlacements {
inline constexpr std::string_view INACTIVE_INTERSTITIAL = "ad_interstitial_inaction";
}  // namespace Constants::AdsPlacements

}  // namespace mapwright
