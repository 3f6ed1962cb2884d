#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::Shop {
inline constexpr std::string_view SKIP_TICKET_DESCRIPTION = "shop_skip_tickets_description";
}  // namespace Constants::Localization::Shop

// Why a building can't be upgraded.
namespace Constants::Localization::UpgradeHouse {
inline constexpr std::string_view REQUIRES_ITEM_LEVEL = "house_upgrade_popup_requires_item";
inline constexpr std::string_view FIND_ITEM_LEVEL = "house_upgrade_popup_find_the_item";
}  // namespace Constants::Localization::UpgradeHouse

}  // namespace mapwright
