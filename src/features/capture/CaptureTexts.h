#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::Shop {
inline constexpr std::string_view TOKENS_HEADER = "resources_name_61";
}  // namespace Constants::Localization::Shop

namespace Constants::Localization::CaptureTerritories {
inline constexpr std::string_view LAST_CHANCE = "last_chance";
inline constexpr std::string_view PREMIUM_PLUS_DESCRIPTION = "ct_premium_plus_description";
inline constexpr std::string_view PREMIUM_DESCRIPTION = "ct_premium_pass_description";
inline constexpr std::string_view TOUR_HOME = "ct_tour_home";
inline constexpr std::string_view TOUR_RIVAL = "ct_tour_rival";
}  // namespace Constants::Localization::CaptureTerritories

namespace CtConstants::Localization {
inline constexpr std::string_view CT_SHOP_FREE_PACK_GIFT = "ct_shop_free_pack_gift";
}  // namespace CtConstants::Localization

}  // namespace mapwright
