#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::Shop {
inline constexpr std::string_view CHEST_HEADER = "shop_chest_header";
inline constexpr std::string_view COINS_HEADER = "shop_coins_header";
inline constexpr std::string_view COINS_DESCRIPTION = "shop_coins_description";
inline constexpr std::string_view CRYSTALS_HEADER = "shop_crystals_header";
inline constexpr std::string_view CRYSTALS_DESCRIPTION = "shop_crystals_description";
inline constexpr std::string_view COMMON_CHEST_TIMER = "shop_chest_common_free_description_1";
inline constexpr std::string_view CLOCKS_HEADER = "shop_clocks_header";
inline constexpr std::string_view LEFT_TO_USE = "shop_window_left_to_use";
}  // namespace Constants::Localization::Shop

}  // namespace mapwright
