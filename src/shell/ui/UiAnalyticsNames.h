#pragma once
#include <string_view>

namespace mapwright {

// The reasons for ads. A skip ticket spent in place of an ad is withdrawn under the same name.
namespace Constants::AdsPlacements {
inline constexpr std::string_view INACTIVE_INTERSTITIAL = "ad_interstitial_inaction";
}  // namespace Constants::AdsPlacements

}  // namespace mapwright
