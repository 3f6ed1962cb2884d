#pragma once
#include <string_view>

namespace mapwright {

// Names the reason of every ad. A skip ticket spent in its place is withdrawn under the same name.
namespace Constants::AdsPlacements {
inline constexpr std::string_view INACTIVE_INTERSTITIAL = "ad_interstitial_inaction";
}  // namespace Constants::AdsPlacements

}  // namespace mapwright
