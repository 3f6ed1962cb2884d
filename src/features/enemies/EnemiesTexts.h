#pragma once
#include <string_view>

namespace mapwright {

namespace Constants::Localization::Enemies {
inline constexpr std::string_view FREE_GOLD_REWARD = "nomad_village_popup_coin_reward";
inline constexpr std::string_view FREE_GOLD_REWARD_DESCRIPTION = "nomad_village_popup_coin_reward_description";
inline constexpr std::string_view SOFT_UPGRADE_REWARD = "nomad_village_popup_soft_upgrade_reward";
inline constexpr std::string_view SOFT_UPGRADE_REWARD_DESCRIPTION =
    "nomad_village_popup_soft_upgrade_reward_description";
inline constexpr std::string_view DEFENDER_REWARD = "nomad_village_popup_defender_reward";
inline constexpr std::string_view DEFENDER_REWARD_DESCRIPTION = "nomad_village_popup_defender_reward_description";
inline constexpr std::string_view DEFENDER_REWARD_STARS = "nomad_village_popup_defender_reward_stars";
}  // namespace Constants::Localization::Enemies

namespace Constants::Localization::Repair {
inline constexpr std::string_view REPAIR_LABEL = "building_repair_popup_repair_button";
}  // namespace Constants::Localization::Repair

}  // namespace mapwright
