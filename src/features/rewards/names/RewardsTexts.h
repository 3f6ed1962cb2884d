#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::Inventory {
inline constexpr std::string_view LOCK = "inventory_popup_lock";
inline constexpr std::string_view UPGRADE_LVL = "item_upgrade_popup_lvl";
inline constexpr std::string_view MAX_LVL = "item_upgrade_popup_max";
}  // namespace Constants::Localization::Inventory

namespace Constants::Localization::Shop {
inline constexpr std::string_view COMMON_CHEST = "shop_chest_common_header";
inline constexpr std::string_view EPIC_CHEST = "shop_chest_epic";
inline constexpr std::string_view WAITS_THERE = "reward_waits_in_shop";
}  // namespace Constants::Localization::Shop

namespace Constants::Localization::ChestPopup {
inline constexpr std::string_view NEXT_LEVEL = "chest_popup_to_next_level";
inline constexpr std::string_view INVENTORY = "chest_popup_inventory";
}  // namespace Constants::Localization::ChestPopup

}  // namespace mapwright
