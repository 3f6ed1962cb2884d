#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::UpgradeHouse {
inline constexpr std::string_view LEVEL_MAX = "house_upgrade_popup_level_max";
inline constexpr std::string_view CITY_UPGRADE = "city_upgrade_popup_upgrade_text";
inline constexpr std::string_view NO_SUPPLY = "building_popup_no_supply";
inline constexpr std::string_view NO_BUYER = "building_popup_no_buyer";
inline constexpr std::string_view QUEST_REWARD_COMPLETED = "quest_popup_completed";
inline constexpr std::string_view QUEST_REWARD_BUTTON = "quest_popup_reward_button";
}  // namespace Constants::Localization::UpgradeHouse

namespace Constants::Localization::HouseName {
inline constexpr std::string_view NAME_TEMPLATE = "house_name_template";
}  // namespace Constants::Localization::HouseName

namespace Constants::Localization::Inventory {
inline constexpr std::string_view UPGRADE_LVL_INFINITE = "item_upgrade_popup_lvl_infinite";
inline constexpr std::string_view UPGRADE_LABEL = "item_upgrade_popup_button";
}  // namespace Constants::Localization::Inventory

namespace Constants::Localization::MapLocks {
inline constexpr std::string_view UNLOCK_KEY = "closed_sector_button";
inline constexpr std::string_view REGION_LOCK_LABEL = "map_region_lock_label";
}  // namespace Constants::Localization::MapLocks

}  // namespace mapwright
